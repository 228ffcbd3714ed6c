import { expect, test } from "vitest";
import { DeviceFrame } from "./DeviceFrame.ts";
import { DeviceFrameCatalog } from "./DeviceFrameCatalog.ts";
import { DeviceFrameColorGroup } from "./DeviceFrameColorGroup.ts";
import { WatchVariant } from "./WatchVariant.ts";

const { frame, firstFrame, dedicatedFrame, preferredFrame, variant } = DeviceFrameCatalog;
const toggled = DeviceFrameCatalog.toggledOrientation;

test("the catalog lists 98 frames of 18 models, which show 50 pictures", () => {
  const { allFrames, groups, sections } = DeviceFrameCatalog;
  expect(new Set(allFrames.map(({ id }) => id)).size).toBe(98);
  expect(new Set(allFrames.flatMap(({ imageName }) => imageName ?? [])).size).toBe(50);
  expect(groups).toHaveLength(18);
  expect(sections.map((section) => [section.family, section.groups.length])).toEqual([
    ["iPhone", 11],
    ["Android", 0],
    ["iPad", 2],
    ["Mac", 4],
    ["Watch", 1],
    ["Other", 0],
  ]);
});

test.each([
  ["iphone17-mistblue-portrait", "iphone17-mistblue-portrait", undefined],
  ["iphone17-mistblue-landscape", "iphone17-mistblue-portrait", 270],
  ["iphoneduo-nightsky-landscape", "iphoneduo-nightsky-portrait", 90],
  ["macbookpro14-silver-landscape", "macbookpro14-silver-landscape", undefined],
  ["iphone16model-default-landscape", undefined, undefined],
])("%s shows the picture %s turned by %s", (id, imageName, turn) => {
  expect(frame(id)).toMatchObject({ id });
  expect([frame(id)!.imageName, frame(id)!.landscapeRotationDegrees]).toEqual([imageName, turn]);
});

test("a turned picture's screen turns with it", () => {
  expect(frame("iphoneduoclosed-nightsky-landscape")!.spec).toEqual({
    frameWidth: 2194,
    frameHeight: 1574,
    screenLeft: 80,
    screenTop: 88,
    screenRight: 80,
    screenBottom: 88,
    screenCornerRadii: { topLeading: 150, bottomLeading: 14, bottomTrailing: 14, topTrailing: 150 },
  });
});

test.each([
  ["the first upright phone", () => firstFrame("iphone", false), "iphone17-black-portrait"],
  ["no upright laptop", () => firstFrame("macbook", false), undefined],
  ["the first laptop", () => firstFrame("macbook", true), "macbookair13-midnight-landscape"],
  ["no frame where a category has none", () => firstFrame("android", false), undefined],
  [
    "the only model with screenshots of a size",
    () => dedicatedFrame(2853, 2007),
    "iphoneduo-nightsky-landscape",
  ],
  [
    "the model for that size in the colour of another",
    () => dedicatedFrame(2853, 2007, "iphoneduoclosed-starwhite-portrait"),
    "iphoneduo-starwhite-landscape",
  ],
  [
    "the model for a size given as text",
    () => DeviceFrameCatalog.dedicatedFrameForSizePreset("1398x2034"),
    "iphoneduoclosed-nightsky-portrait",
  ],
  ["no single model for a size that several have", () => dedicatedFrame(1206, 2622), undefined],
  [
    "a model in the colour and the orientation of another",
    () => preferredFrame("ipadpro13", "iphone17pro-silver-landscape"),
    "ipadpro13-silver-landscape",
  ],
  [
    "a model in its first colour when it lacks the other's",
    () => preferredFrame("ipadpro13", "iphone17-black-landscape"),
    "ipadpro13-silver-landscape",
  ],
  [
    "a model that only lies, for an upright one",
    () => preferredFrame("imac24", "iphone17-black-portrait"),
    "imac24-silver-landscape",
  ],
  ["no frame of an unknown model", () => preferredFrame("nokia"), undefined],
  [
    "another colour of a frame",
    () => variant("iphone17-sage-portrait", "iphone17-white"),
    "iphone17-white-portrait",
  ],
  [
    "the frame's own colour for one that its model lacks",
    () => variant("iphone17-sage-portrait", "ipadpro13-silver", true),
    "iphone17-sage-landscape",
  ],
  ["a frame turned", () => toggled("iphone17-sage-portrait"), "iphone17-sage-landscape"],
  [
    "no turned frame of a model that only lies",
    () => toggled("macbookpro14-silver-landscape"),
    undefined,
  ],
  ["nothing to turn an unknown frame to", () => toggled("nokia"), undefined],
])("finds %s", (_, find, id) => {
  expect(find()?.id).toBe(id);
});

test.each([
  ["iphone17-black-landscape", "2622x1206"],
  ["iphone17-black-portrait", "1206x2622"],
  ["macbookair13-midnight-landscape", "2560x1600"],
  ["iphone16model-default-portrait", undefined],
])("%s suits screenshots of %s", (id, preset) => {
  expect(DeviceFrameCatalog.suggestedSizePreset(id)).toBe(preset);
});

test.each([
  ["iphone17-sage-landscape", "iphone.landscape", "iPhone 17 - Sage - Landscape"],
  ["macbookpro14-silver-landscape", "laptopcomputer", 'MacBook Pro 14" - Silver - Landscape'],
  [
    "applewatchultra3-naturalmilaneseloop-landscape",
    "applewatch",
    "Apple Watch Ultra 3 - Natural Milanese Loop - Landscape",
  ],
])("%s is shown as %s, %s", (id, icon, label) => {
  expect([DeviceFrame.icon(frame(id)!), DeviceFrame.label(frame(id)!)]).toEqual([icon, label]);
});

test("every flat phone, tablet and laptop colour has a swatch", () => {
  const without = DeviceFrameCatalog.groups
    .flatMap((group) => group.colorGroups)
    .filter((colors) => !DeviceFrameColorGroup.swatch(colors));
  expect(new Set(without.map(({ id }) => id.split("-")[0]))).toEqual(
    new Set(["iphone16model", "iphone17promaxmodel", "applewatchultra3"]),
  );
});

test.each([
  [
    "Black Alpine Loop Light Blue",
    {
      bandName: "Alpine Loop",
      title: "Black Case",
      subtitle: "Light Blue",
      selectionLabel: "Alpine Loop · Black / Light Blue",
    },
  ],
  [
    "Natural Milanese Loop",
    {
      bandName: "Milanese Loop",
      title: "Natural Case",
      selectionLabel: "Milanese Loop · Natural",
    },
  ],
  ["Gold", { bandName: "Watch", title: "Gold", selectionLabel: "Gold" }],
])("the watch colour %s reads as %o", (name, expected) => {
  expect(WatchVariant.of(name)).toEqual(expected);
});

test("watch colours are listed by band", () => {
  const group = DeviceFrameCatalog.group("applewatchultra3-blackmilaneseloop-portrait")!;
  const bands = WatchVariant.byBand(group.colorGroups);
  expect(bands.map(([band, colors]) => [band, colors.length])).toEqual([
    ["Alpine Loop", 4],
    ["Milanese Loop", 2],
    ["Ocean Band", 4],
    ["Trail Loop", 3],
  ]);
});
