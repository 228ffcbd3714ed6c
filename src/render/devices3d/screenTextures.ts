import { SRGBColorSpace, Texture } from "three";
import type { WebGLRenderer } from "three";
import { decodePicture } from "../resources/decodePicture.ts";
import type { ScreenPicture } from "./ModelJob.ts";

const SCREEN_TEXTURE_CACHE_COUNT = 16;

export interface ScreenTexture {
  readonly texture: Texture;
  /** Whether the picture is wider than high. */
  readonly isWide: boolean;
}

/** The least recently used first. */
const textures = new Map<string, Promise<ScreenTexture>>();

/** The picture for a model's screen, in graphics memory while it is in use. */
export async function screenTexture(
  renderer: WebGLRenderer,
  picture: ScreenPicture,
): Promise<ScreenTexture> {
  const { identity } = picture;
  const texture = textures.get(identity) ?? loadTexture(renderer, picture);
  textures.delete(identity);
  textures.set(identity, texture);
  for (const [oldest, unused] of textures) {
    if (textures.size <= SCREEN_TEXTURE_CACHE_COUNT) break;
    void unused.then(release);
    textures.delete(oldest);
  }
  try {
    return await texture;
  } catch (error) {
    // The page could read it: the next try may succeed.
    textures.delete(identity);
    throw error;
  }
}

function release({ texture }: ScreenTexture): void {
  texture.dispose();
  (texture.image as ImageBitmap).close();
}

async function loadTexture(
  renderer: WebGLRenderer,
  { address, room }: ScreenPicture,
): Promise<ScreenTexture> {
  const { bitmap, width, height } = await decodePicture(address, room);
  const texture = new Texture(bitmap);
  texture.colorSpace = SRGBColorSpace;
  texture.flipY = false;
  texture.anisotropy = renderer.capabilities.getMaxAnisotropy();
  texture.needsUpdate = true;
  return { texture, isWide: width > height };
}
