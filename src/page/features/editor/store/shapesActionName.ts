/** "Move Shape" for one shape, "Move Shapes" for several. */
export function shapesActionName(verb: string, count: number): string {
  return count === 1 ? `${verb} Shape` : `${verb} Shapes`;
}
