/** The distance of panels from their anchors, and of everything that floats from the page's edges. */
export const GAP = 8;

/** Keeps menus, panels and tooltips inside the page, which begins below the window's menu bar. */
export const INSIDE_PAGE = { collisionBoundary: document.body, collisionPadding: GAP } as const;
