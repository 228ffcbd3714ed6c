/** A model as a glTF file in its single-file form. */
import type { Vector3 } from "three";
import type { Surface } from "./Surface.ts";

export interface Material {
  readonly name: string;
  /** Linear components. */
  readonly baseColor: readonly [red: number, green: number, blue: number];
  readonly metallic: number;
  readonly roughness: number;
  /** The light of the ramp texture that the material gives off at its right end. */
  readonly glow?: number;
}

/**
 * Parts stay apart in the file: each becomes a mesh, a node and a material of its own, even where
 * two share a material. `coordinates` sees positions in millimetres, before they are scaled.
 */
export interface Part {
  readonly material: Material;
  readonly surfaces: readonly Surface[];
  /** The texture coordinates of a vertex. */
  readonly coordinates: (vertex: {
    readonly position: Vector3;
    readonly normal: Vector3;
  }) => readonly [u: number, v: number];
}

/**
 * The numeric codes that glTF takes over from OpenGL for component types, buffer targets and
 * wrapping.
 */
const FLOAT = 5126;
const UNSIGNED_SHORT = 5123;
const ARRAY_BUFFER = 34962;
const ELEMENT_ARRAY_BUFFER = 34963;
/**
 * The brightest vertices sit at the very right end of the ramp. If the texture repeated, filtering
 * there could mix in the black of its left end.
 */
const CLAMP_TO_EDGE = 33071;

/** `scale` leads from millimetres to the units of the file; `ramp` is a PNG file. */
export function writeGlb(parts: readonly Part[], scale: number, ramp: Buffer): Buffer {
  // Views and accessors are numbered in the order they are added, and the description refers to
  // them by these numbers. All data, with the ramp as the last, must be in before `container` is
  // given the tables, the length and the bytes.
  const binary = new BinaryChunk();
  // The index of a part serves as that of its mesh, node and material alike, so the lists below
  // must all run over `parts` in the same order.
  const meshes = parts.map(({ material, surfaces, coordinates }, index) => {
    const vertices = surfaces.flatMap((surface) => surface.vertices);
    // Scaling changes a vector in place, hence the clone: `coordinates` still reads the same
    // vertices in millimetres further down, and surfaces may share vectors.
    const positions = vertices.map(({ position }) =>
      position.clone().multiplyScalar(scale).toArray(),
    );
    return {
      name: material.name,
      primitives: [
        {
          attributes: {
            POSITION: binary.addVectors(positions, "VEC3", true),
            NORMAL: binary.addVectors(
              vertices.map(({ normal }) => normal.toArray()),
              "VEC3",
            ),
            TEXCOORD_0: binary.addVectors(vertices.map(coordinates), "VEC2"),
          },
          indices: binary.addIndices(joinedTriangles(surfaces)),
          material: index,
        },
      ],
    };
  });
  // The image is embedded as a view without a target, since targets are for vertices and indices
  // only.
  const image = { bufferView: binary.addView(ramp), mimeType: "image/png" };
  return container(
    {
      asset: { version: "2.0" },
      extensionsUsed: ["KHR_materials_emissive_strength"],
      scene: 0,
      scenes: [{ nodes: parts.map((_, index) => index) }],
      nodes: parts.map(({ material }, index) => ({ name: material.name, mesh: index })),
      meshes,
      materials: parts.map(({ material }) => describeMaterial(material)),
      textures: [{ source: 0, sampler: 0 }],
      samplers: [{ wrapS: CLAMP_TO_EDGE, wrapT: CLAMP_TO_EDGE }],
      images: [image],
      accessors: binary.accessors,
      bufferViews: binary.views,
      buffers: [{ byteLength: binary.length }],
    },
    binary.bytes(),
  );
}

function describeMaterial({ name, baseColor, metallic, roughness, glow }: Material) {
  const surface = {
    name,
    pbrMetallicRoughness: {
      baseColorFactor: [...baseColor, 1],
      metallicFactor: metallic,
      roughnessFactor: roughness,
    },
  };
  // Without a glow the material has no emissive part at all, and its texture coordinates go
  // unused. With one, the factor stays at 1, the most that glTF allows there, and the extension
  // carries strengths above it, such as 2.4.
  if (glow === undefined) return surface;
  return {
    ...surface,
    emissiveFactor: [1, 1, 1],
    emissiveTexture: { index: 0 },
    extensions: { KHR_materials_emissive_strength: { emissiveStrength: glow } },
  };
}

/**
 * Each surface counts its vertices from 0, but the part stores them in one list, so indices move
 * up by the number of vertices before them. After a surface of 4 vertices, the triangle 0, 1, 2 of
 * the next one becomes 4, 5, 6.
 */
function joinedTriangles(surfaces: readonly Surface[]): number[] {
  let first = 0;
  return surfaces.flatMap(({ vertices, triangles }) => {
    const start = first;
    first += vertices.length;
    return triangles.map((vertex) => start + vertex);
  });
}

/** The file's binary part, with the tables that tell what lies where in it. */
class BinaryChunk {
  readonly views: object[] = [];
  readonly accessors: object[] = [];
  readonly #parts: Buffer[] = [];
  /**
   * The sum of the padded parts: a multiple of 4, and the offset at which the next view begins.
   */
  length = 0;

  /**
   * Returns the index of the new accessor. Bounds are asked for positions, for which glTF requires
   * them; they start from the first vector, so the list must not be empty then.
   */
  addVectors(
    vectors: readonly (readonly number[])[],
    type: "VEC2" | "VEC3",
    withBounds = false,
  ): number {
    const values = Float32Array.from(vectors.flat());
    const bufferView = this.addView(Buffer.from(values.buffer), ARRAY_BUFFER);
    const accessor = { bufferView, componentType: FLOAT, count: vectors.length, type };
    if (!withBounds) return this.accessors.push(accessor) - 1;
    // Rounded to 32 bits like the stored values, because a bound in double precision could differ
    // slightly from the number in the buffer that it describes.
    const bound = (pick: (...values: number[]) => number) =>
      vectors[0]!.map((_, axis) =>
        Math.fround(
          vectors.reduce((best, vector) => pick(best, vector[axis]!), vectors[0]![axis]!),
        ),
      );
    return this.accessors.push({ ...accessor, min: bound(Math.min), max: bound(Math.max) }) - 1;
  }

  /**
   * Indices take 16 bits, so a single part must stay below 65536 vertices: index 65536 would wrap
   * around to 0 and join the wrong points.
   */
  addIndices(indices: readonly number[]): number {
    const bufferView = this.addView(
      Buffer.from(Uint16Array.from(indices).buffer),
      ELEMENT_ARRAY_BUFFER,
    );
    const accessor = {
      bufferView,
      componentType: UNSIGNED_SHORT,
      count: indices.length,
      type: "SCALAR",
    };
    return this.accessors.push(accessor) - 1;
  }

  /**
   * The view tells the true length, while the offset of the next one counts the padding. Three
   * indices take 6 bytes: their view says 6, but the following view starts 8 bytes further on. An
   * undefined target drops out when the description is turned into JSON.
   */
  addView(bytes: Buffer, target?: number): number {
    const view = { buffer: 0, byteOffset: this.length, byteLength: bytes.length, target };
    const padded = paddedTo4(bytes, 0);
    this.#parts.push(padded);
    this.length += padded.length;
    return this.views.push(view) - 1;
  }

  bytes(): Buffer {
    return Buffer.concat(this.#parts);
  }
}

function container(description: object, binary: Buffer): Buffer {
  // Padded with spaces, which JSON ignores at its end. The binary part needs no padding here, as
  // each of its views was padded when it was added.
  const text = paddedTo4(Buffer.from(JSON.stringify(description)), 0x20);
  const chunks = [chunkHead(text.length, "JSON"), text, chunkHead(binary.length, "BIN\0"), binary];
  const header = Buffer.alloc(12);
  header.write("glTF", 0, "latin1");
  header.writeUInt32LE(2, 4);
  // The length of the whole file, header included: 100 bytes of text and 40 of binary give 12 + 8
  // + 100 + 8 + 40 = 168.
  header.writeUInt32LE(
    chunks.reduce((length, part) => length + part.length, header.length),
    8,
  );
  return Buffer.concat([header, ...chunks]);
}

/**
 * The length is that of the content alone, without these 8 bytes. The type must be exactly four
 * characters, which is why "BIN" ends in a zero.
 */
function chunkHead(length: number, type: string): Buffer {
  const head = Buffer.alloc(8);
  head.writeUInt32LE(length, 0);
  head.write(type, 4, "latin1");
  return head;
}

/**
 * The outer remainder keeps aligned data as it is: 5 bytes get 3 more, 8 bytes get none.
 */
function paddedTo4(bytes: Buffer, filler: number): Buffer {
  return Buffer.concat([bytes, Buffer.alloc((4 - (bytes.length % 4)) % 4, filler)]);
}
