/** "Cumulo", a weather app that paints the sky it forecasts. */
import { landscape, type Landscape } from "../../kit/landscape.ts";
import { at, curve, plot } from "../../kit/paths.ts";
import { seededRandom } from "../../kit/random.ts";
import { icon, phoneScreen, type IconName } from "../../kit/screens.ts";

/**
 * Hours feeds the columns, the curve and the day rows, and it needs at least one entry: with none,
 * the day rows would read from a missing element. Degrees is separate text and does not follow
 * from hours, so change the two together.
 */
interface Forecast {
  readonly sky: Landscape;
  readonly ink: string;
  readonly place: string;
  readonly degrees: string;
  readonly says: string;
  /** The hour of the first entry; the others follow every two hours. */
  readonly from?: number;
  readonly hours: readonly (readonly [number, IconName])[];
  readonly weather?: string;
}

/**
 * Scatters drops over the 440 by 956 screen and joins their markup into one string. Each drop
 * takes x, y and size from the seeded sequence in that order, so another random call in between
 * would rearrange the whole picture.
 */
function falling(
  count: number,
  seed: number,
  drop: (x: number, y: number, size: number) => string,
) {
  const random = seededRandom(seed);
  return Array.from({ length: count }, () =>
    drop(random(0, 440), random(0, 956), random(0.4, 1)),
  ).join("");
}

/**
 * Size controls length, slant and opacity together, which makes short streaks look farther away.
 * At size 1 a streak falls 34 and drifts 9 to the left at opacity 0.6; at size 0.5 it is 17, 4.5
 * and 0.3.
 */
const rain = `<g stroke="#DCEBFF" stroke-width="1.6" stroke-linecap="round">${falling(
  120,
  3,
  (x, y, size) =>
    `<path d="M${at(x)} ${at(y)}l${at(-9 * size)} ${at(34 * size)}" opacity="${at(size * 0.6)}"/>`,
)}</g>`;
/**
 * Small flakes are fainter as well: size 0.4 gives a radius of 1.44 at opacity 0.4, size 1 a
 * radius of 3.6 at full opacity.
 */
const snow = falling(
  130,
  5,
  (x, y, size) =>
    `<circle cx="${at(x)}" cy="${at(y)}" r="${at(size * 3.6)}" fill="#fff" opacity="${at(size)}"/>`,
);

const DAYS = ["Today", "Tue", "Wed", "Thu"];

/** No day has the moon for its weather. */
function byDay(name: IconName): IconName {
  // The prefix catches both Moon and MoonStar. In the night forecast the day rows draw on entries
  // 0, 2 and 4, which are all moons, so each day shows the sun.
  return name.startsWith("Moon") ? "Sun" : name;
}

/**
 * Builds one complete screen: the landscape with the weather over it fills the back, the place and
 * its degrees stand on top, and two glass panels are pinned to the bottom. Ink must be a six-digit
 * hex colour, because two more digits are appended to it for transparency.
 */
function forecast({ sky, ink, place, degrees, says, from = 9, hours, weather = "" }: Forecast) {
  // The extremes set the range of the curve and are also the base from which the day rows work out
  // their lows and highs.
  const temperatures = hours.map(([degree]) => degree);
  const [low, high] = [Math.min(...temperatures), Math.max(...temperatures)];
  const line = plot(temperatures, { width: 330, height: 44, low, high });
  // With six hours the icons come from entries 0, 2, 4 and then 0 again. Lows rise by one from low
  // - 1, and highs add 0, 3, 2 and 1. For hours between 21 and 27 the rows read 20° to 27°, 21° to
  // 30°, 22° to 29° and 23° to 28°.
  const days = DAYS.map(
    (day, index) =>
      `<div class="r b" style="height:39px;font-size:17px"><span style="width:62px">${day}</span>${icon(byDay(hours[(index * 2) % hours.length]![1]), 22, 1.8)}<span style="opacity:.75;width:32px;text-align:right">${low + index - 1}°</span><i style="width:120px;height:6px;border-radius:6px;background:linear-gradient(90deg,${ink}44 ${index * 8}%,${ink} ${30 + index * 6}%,${ink}44 ${90 - index * 7}%)"></i><span style="width:32px;text-align:right">${high + ((index * 3) % 4)}°</span></div>`,
  );
  // The remainder carries the clock past midnight: from 21 the columns read 21, 23, 1, 3, 5 and 7.
  const columns = hours.map(
    ([degree, name], index) =>
      `<div class="c" style="align-items:center;gap:7px;font-size:14px;width:46px"><span style="opacity:.8">${(from + index * 2) % 24}</span>${icon(name, 24, 1.8)}<span style="font-size:17px">${degree}°</span></div>`,
  );
  // The comparison is on the exact text, so white ink has to be written "#FFFFFF" to get the dark
  // glass; another spelling of white would get the light one.
  const tint = ink === "#FFFFFF" ? "#0C183066" : "#FFFFFF99";
  const glass = `background:${tint};backdrop-filter:blur(26px);border:1px solid ${ink}22;border-radius:28px;padding:16px 20px`;
  // The curve is 330 by 44, and its viewBox adds 13 at each side and 6 above and below, so the
  // thick round stroke is not cut at the edges. The second panel sets its padding after the shared
  // glass style, because the later declaration wins.
  return phoneScreen(
    { background: sky.sky[0]!, ink, font: "Outfit Regular" },
    `<svg width="440" height="956" viewBox="0 0 440 956" style="position:absolute;left:0;top:0">${landscape(440, 956, sky)}${weather}</svg>
      <div class="c" style="position:relative;align-items:center;padding:26px 24px 0">
        <span style="font-size:23px">${place}</span>
        <span style="font:400 168px/1 'Outfit Regular';letter-spacing:-8px;margin:2px 0 4px 34px">${degrees}°</span>
        <span style="font-size:21px;text-align:center">${says}</span></div>
      <div class="c" style="position:absolute;left:22px;right:22px;bottom:34px;gap:12px">
        <div style="${glass}"><div class="r b">${columns.join("")}</div><svg width="356" height="56" viewBox="-13 -6 356 56" style="margin-top:10px"><path d="${curve(line)}" fill="none" stroke="${ink}" stroke-width="3" stroke-linecap="round"/></svg></div>
        <div style="${glass};padding:8px 20px">${days.join("")}</div></div>`,
  );
}

/**
 * The scenes in the design name these keys, and their type is derived from them, so a key renamed
 * here must be renamed there too. The screens are built once, when the module loads.
 */
export const pictures = {
  sun: forecast({
    place: "Lisboa",
    degrees: "27",
    ink: "#FFFFFF",
    says: "Sandals. Definitely.",
    hours: [
      [21, "Sun"],
      [24, "Sun"],
      [27, "Sun"],
      [27, "CloudSun"],
      [25, "CloudSun"],
      [22, "Sunset"],
    ],
    sky: {
      sky: ["#2F7FE0", "#7FB8F2", "#FFE3B0"],
      ridges: ["#F2B27A", "#DE8455", "#A9543C"],
      sun: { x: 0.78, y: 0.42, size: 0.07, color: "#FFF3C9" },
      rough: 0.25,
      seed: 11,
    },
  }),
  rain: forecast({
    place: "Bergen",
    degrees: "9",
    ink: "#FFFFFF",
    says: "The good umbrella.",
    hours: [
      [8, "CloudRain"],
      [9, "CloudRain"],
      [9, "CloudDrizzle"],
      [10, "Cloud"],
      [9, "CloudRain"],
      [7, "CloudRain"],
    ],
    weather: rain,
    sky: {
      sky: ["#33465C", "#6C8499", "#A9BBC6"],
      ridges: ["#7E96A5", "#56707F", "#35505C", "#1F3640"],
      rough: 0.7,
      trees: true,
      seed: 14,
    },
  }),
  snow: forecast({
    place: "Tromsø",
    degrees: "−4",
    ink: "#1E3350",
    says: "Stay in. Make soup.",
    hours: [
      [-6, "Snowflake"],
      [-5, "Snowflake"],
      [-4, "CloudSnow"],
      [-4, "CloudSnow"],
      [-5, "Cloud"],
      [-8, "MoonStar"],
    ],
    weather: snow,
    sky: {
      sky: ["#B9D3EC", "#DCE9F5", "#F1F6FB"],
      ridges: ["#D3E1EF", "#BACFE3", "#F4F8FC"],
      rough: 0.8,
      seed: 17,
    },
  }),
  night: forecast({
    place: "Marrakech",
    degrees: "18",
    ink: "#FFFFFF",
    says: "Roof. Blanket. Stars.",
    from: 21,
    hours: [
      [22, "Moon"],
      [20, "MoonStar"],
      [18, "MoonStar"],
      [17, "MoonStar"],
      [16, "Moon"],
      [15, "Sunrise"],
    ],
    sky: {
      sky: ["#0E1433", "#2E2C63", "#7D4B82"],
      ridges: ["#54386F", "#352654", "#171338"],
      sun: { x: 0.24, y: 0.38, size: 0.05, color: "#FFF1D2" },
      rough: 0.2,
      stars: true,
      seed: 19,
    },
  }),
};
