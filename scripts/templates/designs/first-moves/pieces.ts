/** Chess pieces cut out of simple shapes, each in a box of 200 by 320 and standing on its bottom. */
const FOOT = "M30 320V286Q30 272 44 272H156Q170 272 170 286V320Z";

const PIECES = {
  pawn: `${FOOT}M56 276C80 240 82 190 78 168H122C118 190 120 240 144 276ZM62 172V150H138V172ZM100 154A48 48 0 1 1 100 58A48 48 0 1 1 100 154Z`,
  rook: `${FOOT}M54 276L66 130H134L146 276ZM46 135V52H74V78H88V52H112V78H126V52H154V135Z`,
  bishop: `${FOOT}M54 276C82 236 84 200 80 176H120C116 200 118 236 146 276ZM60 182V160H140V182ZM100 162C60 156 46 120 62 88C72 68 88 54 100 42C106 48 114 54 120 62L88 100L100 110L133 78C152 112 144 154 100 162ZM100 46A15 15 0 1 1 100 16A15 15 0 1 1 100 46Z`,
  queen: `${FOOT}M54 276C84 232 82 190 70 150H130C118 190 116 232 146 276ZM58 152L30 62L66 98L76 44L100 92L124 44L134 98L170 62L142 152ZM100 56A13 13 0 1 1 100 30A13 13 0 1 1 100 56Z`,
  king: `${FOOT}M54 276C84 232 84 190 74 150H126C116 190 116 232 146 276ZM52 152C30 96 66 70 92 88V66H74V48H92V28H108V48H126V66H108V88C134 70 170 96 148 152Z`,
  knight: `${FOOT}M50 276C52 226 92 206 96 168C78 182 66 176 54 190C44 200 26 194 22 176C18 160 34 146 44 126C54 100 62 78 92 62L96 34L120 58C166 74 176 128 168 176C162 214 146 238 150 276Z`,
} as const;

export type Piece = keyof typeof PIECES;

const EYES: Readonly<Record<Piece, readonly (readonly [number, number])[]>> = {
  pawn: [
    [84, 104],
    [116, 104],
  ],
  rook: [
    [84, 108],
    [116, 108],
  ],
  bishop: [
    [84, 128],
    [116, 128],
  ],
  queen: [
    [84, 126],
    [116, 126],
  ],
  king: [
    [80, 122],
    [120, 122],
  ],
  knight: [[90, 112]],
};

/** The pieces have eyes, since in this club they all have a character. */
export function piece(name: Piece, fill: string, eye: string): string {
  const shapes = PIECES[name].replace(/M[^M]+/g, '<path d="$&"/>');
  const eyes = EYES[name].map(
    ([x, y]) =>
      `<circle cx="${x}" cy="${y}" r="11" fill="${eye}"/><circle cx="${x + 3}" cy="${y + 2}" r="5.5" fill="${fill}"/>`,
  );
  return `<g fill="${fill}">${shapes}</g>${eyes.join("")}`;
}
