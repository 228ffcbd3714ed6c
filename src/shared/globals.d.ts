/** Beside the rules' globals, what page and Node share for services. */
declare function setTimeout(run: () => void, milliseconds: number): unknown;
