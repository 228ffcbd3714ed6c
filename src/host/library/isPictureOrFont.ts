const PICTURE_OR_FONT = /\.(png|jpe?g|gif|webp|avif|bmp|svg|ttf|otf|ttc|woff2?)$/i;

/** The file's own name tells: that of a link can say anything. */
export function isPictureOrFont(name: string): boolean {
  return PICTURE_OR_FONT.test(name);
}
