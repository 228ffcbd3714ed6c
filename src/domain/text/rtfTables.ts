/** The tables at the head of an RTF document, whose entries its text names by index. */
import type { CodableColor } from "../document/fills/CodableColor.ts";

/** What a table's group holds: control words, and characters of which ";" ends an entry. */
export interface RtfTable {
  word(name: string, parameter?: number): void;
  characters(characters: string): void;
}

export class RtfFontTable implements RtfTable {
  readonly #names = new Map<number, string>();
  #index: number | undefined;
  #name = "";

  name(index: number | undefined): string | undefined {
    return index === undefined ? undefined : this.#names.get(index);
  }

  word(name: string, parameter?: number): void {
    if (name === "f") this.#index = parameter;
  }

  characters(characters: string): void {
    for (const character of characters) {
      if (character !== ";") {
        this.#name += character;
        continue;
      }
      if (this.#index !== undefined) this.#names.set(this.#index, this.#name.trim());
      this.#name = "";
    }
  }
}

/** An entry without components is the automatic colour: the text sets none of its own. */
export class RtfColorTable implements RtfTable {
  readonly #colors: (CodableColor | undefined)[] = [];
  #components: { red?: number; green?: number; blue?: number } = {};

  color(index: number): CodableColor | undefined {
    return this.#colors[index];
  }

  word(name: string, parameter = 0): void {
    if (name === "red" || name === "green" || name === "blue") this.#components[name] = parameter;
  }

  characters(characters: string): void {
    for (const character of characters) {
      if (character !== ";") continue;
      const { red = 0, green = 0, blue = 0 } = this.#components;
      const isAutomatic = Object.keys(this.#components).length === 0;
      this.#colors.push(
        isAutomatic
          ? undefined
          : { red: red / 255, green: green / 255, blue: blue / 255, opacity: 1 },
      );
      this.#components = {};
    }
  }
}

/** Finer colours with opacity; where an entry is missing the plain table's holds. */
export class RtfExpandedColorTable implements RtfTable {
  readonly #colors: (CodableColor | undefined)[] = [];
  /** None outside an entry, and in one of a colour space that isn't read. */
  #components: number[] | undefined;

  color(index: number): CodableColor | undefined {
    return this.#colors[index];
  }

  word(name: string, parameter = 0): void {
    if (name === "cssrgb" || name === "csgray") this.#components = [];
    else if (name === "c") this.#components?.push(parameter / 100000);
    else if (name === "cspthree" || name === "csgenericrgb") this.#components = undefined;
  }

  characters(characters: string): void {
    for (const character of characters) {
      if (character !== ";") continue;
      this.#colors.push(colorOf(this.#components ?? []));
      this.#components = undefined;
    }
  }
}

/** Red, green, blue and opacity, or grey and opacity. */
function colorOf(components: readonly number[]): CodableColor | undefined {
  const [first, second, third, fourth = 1] = components;
  if (first === undefined) return undefined;
  if (second === undefined || third === undefined) {
    return { red: first, green: first, blue: first, opacity: second ?? 1 };
  }
  return { red: first, green: second, blue: third, opacity: fourth };
}
