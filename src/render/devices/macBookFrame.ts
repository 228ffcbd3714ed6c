import { CodableColor } from "#domain/document/CodableColor.ts";
import { centered } from "../paint/rects.ts";
import { deviceBody, fittedGeometry, screenArea, shineOverlay } from "./body.ts";
import type { ProgrammaticDeviceParams } from "./body.ts";
import { DeviceFrameLayout } from "./DeviceFrameLayout.ts";
import { black, fillShape, strokeBorder, withShadow } from "./primitives.ts";

/** A lid with the screen over a base. */
export function macBookFrame(
  context: CanvasRenderingContext2D,
  params: ProgrammaticDeviceParams,
): void {
  const geometry = fittedGeometry(params, DeviceFrameLayout.MAC_BOOK_LID_FRACTION);
  const { s, cx, body, bodyRadius, topBezel } = geometry;
  const lid = { ...body, height: body.height * DeviceFrameLayout.MAC_BOOK_LID_FRACTION };
  deviceBody(context, lid, bodyRadius, params.bodyColor, s);
  screenArea(context, { ...geometry, body: lid }, params.screenshot);
  const camera = centered(cx, lid.y + topBezel / 2, { width: 14 * s, height: 14 * s });
  fillShape(context, camera, 3 * s, black(0.5));
  shineOverlay(context, lid, bodyRadius);

  const base = { ...body, y: lid.y + lid.height, height: body.height - lid.height };
  const baseRadii = {
    topLeading: s,
    topTrailing: s,
    bottomTrailing: bodyRadius / 2,
    bottomLeading: bodyRadius / 2,
  };
  withShadow(context, black(0.2), 2 * s, s, () =>
    fillShape(context, base, baseRadii, CodableColor.css(params.bodyColor)),
  );
  const hinge = centered(cx, base.y, { width: 0.98 * body.width, height: s });
  fillShape(context, hinge, 0, black(0.15));
  const trackpadSize = { width: 0.35 * body.width, height: 0.55 * base.height };
  const trackpad = centered(cx, base.y + base.height / 2 + 2 * s, trackpadSize);
  strokeBorder(context, trackpad, 4 * s, black(0.08), 0.5 * s);
}
