/** "Zenit", a pocket planetarium. */
import { landscape } from "../../kit/landscape.ts";
import { icon, phoneScreen, tabletScreen, type Picture } from "../../kit/screens.ts";
import type { Translate, Words } from "../../kit/words.ts";
import { figure, GOLD, moon, stars } from "./sky.ts";

export const NIGHT = "#0B1027";
const LOOK = { background: NIGHT, ink: "#F3EEE2", font: "Instrument Sans Medium" };
const serif = "font-family:'Cormorant Medium'";
const mono = "font-family:'Space Mono Regular';text-transform:uppercase;letter-spacing:.06em";
const DIM = "#8E95B5";

function view(width: number, height: number, t: Translate, scale: number): string {
  const label = (x: number, y: number, words: Words) =>
    `<text x="${x * scale}" y="${y * height - 12 * scale}" font-family="Cormorant Medium" font-size="${23 * scale}" fill="${GOLD}">${t(words)}</text>`;
  const ground = landscape(width, height, {
    sky: ["#090D22", "#141C45", "#41406F"],
    ridges: ["#1D2247", "#10142F"],
    rough: 0.5,
    trees: true,
    seed: 23,
  });
  return `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" style="position:absolute;left:0;top:0">${ground}
    ${stars(width, height * 0.62, 260, 2.4 * scale, 5)}
    ${figure("kettle", 40 * scale, 0.2 * height, 210 * scale, 1.5 * scale)}${figure("dog", 226 * scale, 0.41 * height, 180 * scale, 1.5 * scale)}
    ${label(150, 0.2, { en: "The Kettle", fr: "La Bouilloire", it: "Il Bollitore" })}${label(244, 0.41, { en: "The Tall Dog", fr: "Le Grand Chien", it: "Il Cane Alto" })}</svg>`;
}

const facts = (t: Translate) =>
  `<div class="c" style="background:#0B1027E8;border:1px solid #E9CB8F40;border-radius:30px;padding:24px 26px">
    <div class="r b"><span style="${serif};font-size:36px;line-height:1">${t({ en: "The Kettle", fr: "La Bouilloire", it: "Il Bollitore" })}</span>${icon("Bookmark", 24, 1.5)}</div>
    <span style="font-size:16px;line-height:1.45;color:#B7BCD6;margin-top:10px">${t({ en: "Boils over every August. Best seen lying down.", fr: "Déborde chaque mois d’août. À voir allongé.", it: "Trabocca ogni agosto. Si guarda da sdraiati." })}</span>
    <div class="r b" style="${mono};font-size:13px;color:${GOLD};margin-top:18px"><span>Alt 42°</span><span>Az 118°</span><span>8 ${t({ en: "stars", fr: "étoiles", it: "stelle" })}</span></div></div>`;

const pointing = phoneScreen(
  LOOK,
  (t) =>
    `${view(440, 956, t, 1)}<div style="position:absolute;left:22px;right:22px;bottom:34px">${facts(t)}</div>`,
);
const tabletPointing = tabletScreen(
  { ...LOOK, scale: 1.4 },
  (t) =>
    `${view(1032, 1376, t, 2)}<div style="position:absolute;left:60px;bottom:60px;width:330px;zoom:1.4">${facts(t)}</div>`,
);

function tonightOf(t: Translate): string {
  const event = (time: string, what: Words, note: Words, strong = false) =>
    `<div class="r" style="gap:20px;align-items:flex-start;padding:19px 0;border-top:1px solid #FFFFFF1C"><span style="${mono};font-size:15px;color:${strong ? GOLD : DIM};padding-top:5px;width:56px">${time}</span><div class="c g"><span style="${serif};font-size:29px;line-height:1.05">${t(what)}</span><span style="font-size:15px;color:${DIM};margin-top:5px">${t(note)}</span></div></div>`;
  return `<div class="c" style="padding:18px 30px 0"><span style="${mono};font-size:13px;color:${GOLD}">48.2° N, 16.3° E</span>
    <span style="${serif};font-size:60px;line-height:.98;margin:10px 0 22px">${t({ en: "Tonight is clear", fr: "Ciel dégagé ce soir", it: "Stasera è sereno" })}</span>
    <svg width="380" height="150" viewBox="0 0 380 150" style="margin-bottom:22px"><path d="M10 140A180 130 0 0 1 370 140" fill="none" stroke="#FFFFFF30" stroke-dasharray="2 7" stroke-width="2"/><path d="M10 140A180 130 0 0 1 256 22" fill="none" stroke="${GOLD}" stroke-width="2.5"/><circle cx="256" cy="22" r="22" fill="${GOLD}" opacity=".2"/><circle cx="256" cy="22" r="9" fill="${GOLD}"/><path d="M0 141H380" stroke="#FFFFFF40"/></svg>
    ${event("20:12", { en: "Last light", fr: "Dernières lueurs", it: "Ultima luce" }, { en: "Let your eyes get used to it", fr: "Laissez vos yeux s’habituer", it: "Lascia abituare gli occhi" })}
    ${event("21:40", { en: "Jupiter over the roofs", fr: "Jupiter sur les toits", it: "Giove sui tetti" }, { en: "The bright one that doesn’t blink", fr: "Celle qui ne scintille pas", it: "Quella che non tremola" }, true)}
    ${event("23:05", { en: "Six shooting stars", fr: "Six étoiles filantes", it: "Sei stelle cadenti" }, { en: "Give or take five", fr: "À cinq près", it: "Cinque più, cinque meno" })}
    ${event("01:30", { en: "Go to bed", fr: "Au lit", it: "A letto" }, { en: "They’ll be back tomorrow", fr: "Elles reviennent demain", it: "Domani tornano" })}
    ${event("05:10", { en: "Venus, showing off", fr: "Vénus fait la belle", it: "Venere si pavoneggia" }, { en: "If you’re up anyway", fr: "Si vous êtes déjà debout", it: "Se sei già in piedi" })}</div>`;
}

const phases = (size: number) =>
  [0.2, 0.35, 0.5, 0.62, 0.74, 0.88, 0.97].map(
    (lit, index) =>
      `<svg width="${size}" height="${size}" viewBox="0 0 400 400" style="opacity:${index === 4 ? 1 : 0.5}">${moon(lit)}</svg>`,
  );

const moonlight = phoneScreen(
  LOOK,
  (
    t,
  ) => `<div style="position:absolute;left:-70px;top:90px"><svg width="580" height="580" viewBox="0 0 400 400">${moon(0.74)}</svg></div>
    <div class="c" style="position:absolute;left:32px;right:32px;top:690px;align-items:center;text-align:center"><span style="${serif};font-size:52px;line-height:1">${t({ en: "Three days to full", fr: "Pleine dans trois jours", it: "Piena tra tre giorni" })}</span>
    <span style="${mono};font-size:14px;color:${GOLD};margin:14px 0 32px">74 % · 384,400 km</span><div class="r b" style="width:100%">${phases(42).join("")}</div></div>`,
);

const light = phoneScreen(
  LOOK,
  (
    t,
  ) => `<svg width="440" height="500" viewBox="0 0 440 500" style="position:absolute;left:0;top:0">${stars(440, 500, 160, 2, 12)}<circle cx="220" cy="270" r="150" fill="${GOLD}" opacity=".06"/><circle cx="220" cy="270" r="90" fill="${GOLD}" opacity=".12"/><path d="M220 110L228 262L380 270L228 278L220 430L212 278L60 270L212 262Z" fill="${GOLD}" opacity=".85"/><circle cx="220" cy="270" r="22" fill="#fff"/></svg>
    <div class="c" style="position:absolute;left:32px;right:32px;top:500px"><span style="${mono};font-size:13px;color:${GOLD}">HR 4171</span><span style="${serif};font-size:57px;line-height:.98;margin:12px 0 18px">${t({ en: "This light left in 1604", fr: "Cette lumière est partie en 1604", it: "Questa luce è partita nel 1604" })}</span>
    <span style="font-size:17px;line-height:1.5;color:#B7BCD6">${t({ en: "Somebody in Prague was tuning a lute. It arrived just now, for you, in the car park.", fr: "Quelqu’un accordait un luth à Prague. Elle arrive à l’instant, pour vous, sur ce parking.", it: "A Praga qualcuno accordava un liuto. È arrivata adesso, per te, in questo parcheggio." })}</span>
    <div class="r" style="gap:12px;margin-top:30px"><div class="r m g" style="height:62px;border-radius:62px;background:${GOLD};color:${NIGHT};font-size:18px">${t({ en: "Tell someone", fr: "Le raconter", it: "Dillo a qualcuno" })}</div><div class="r m" style="width:62px;height:62px;border-radius:62px;border:1px solid #FFFFFF40">${icon("Share", 22, 1.6)}</div></div></div>`,
);

export const pictures: Readonly<Record<string, Picture>> = {
  pointing,
  tonight: phoneScreen(LOOK, tonightOf),
  moonlight,
  light,
  "tablet-pointing": tabletPointing,
  "tablet-tonight": tabletScreen(
    { ...LOOK, scale: 1.4 },
    (t) => `<div style="zoom:1.6;padding:14px 100px 0">${tonightOf(t)}</div>`,
  ),
};
