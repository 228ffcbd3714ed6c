/** The canvas of the selected row, if one is open. After menus the arrow keys belong to it. */
export function selectedCanvas(): HTMLElement | undefined {
  const row = document.querySelector('[data-row-id][aria-current="true"]');
  return row?.querySelector<HTMLElement>("[data-canvas]") ?? undefined;
}
