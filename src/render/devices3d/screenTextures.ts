import { SRGBColorSpace, Texture } from "three";
import type { WebGLRenderer } from "three";
import type { LoadedImage } from "../resources/LoadedImage.ts";

const SCREEN_TEXTURE_CACHE_COUNT = 16;

const identities = new WeakMap<LoadedImage, number>();
let lastIdentity = 0;
/** The least recently used first. */
const textures = new Map<LoadedImage, Texture>();

/** A number that tells one decoded picture from every other. */
export function screenIdentity(picture: LoadedImage): number {
  const identity = identities.get(picture) ?? ++lastIdentity;
  identities.set(picture, identity);
  return identity;
}

/** The picture for a model's screen, in graphics memory while it is in use. */
export function screenTexture(renderer: WebGLRenderer, picture: LoadedImage): Texture {
  const texture = textures.get(picture) ?? makeTexture(renderer, picture);
  textures.delete(picture);
  textures.set(picture, texture);
  for (const [oldest, unused] of textures) {
    if (textures.size <= SCREEN_TEXTURE_CACHE_COUNT) break;
    unused.dispose();
    textures.delete(oldest);
  }
  return texture;
}

function makeTexture(renderer: WebGLRenderer, picture: LoadedImage): Texture {
  const texture = new Texture(picture.source);
  texture.colorSpace = SRGBColorSpace;
  texture.flipY = false;
  texture.anisotropy = renderer.capabilities.getMaxAnisotropy();
  texture.needsUpdate = true;
  return texture;
}
