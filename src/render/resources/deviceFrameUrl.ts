const FOLDER = "../../../resources/device-frames/";

const addresses = import.meta.glob<string>("../../../resources/device-frames/*.png", {
  query: "?url",
  import: "default",
  eager: true,
});

/** Where the picture of a device frame that ships with the application is served. */
export function deviceFrameUrl(imageName: string): string | undefined {
  return addresses[`${FOLDER}${imageName}.png`];
}
