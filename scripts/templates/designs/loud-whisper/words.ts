import type { Dictionary } from "../../kit/translatedPictures.ts";

/** The podcasts keep their names: they speak English. */
export const WORDS: Dictionary = {
  // The mark keeps the question mark behind the words.
  "High Noon?": { ar: "High Noon?\u200E" },
  "The man who tuned the bells": {
    de: "Der Mann, der die Glocken stimmte",
    ja: "鐘を調律した男",
    ar: "الرجل الذي ضبط الأجراس",
  },
  "Cut a clip": { de: "Ausschnitt", ja: "切り抜き", ar: "قص مقطع" },
  Done: { de: "Fertig", ja: "完了", ar: "تم" },
  "We climbed up at night, because the town was asleep.": {
    de: "Wir stiegen nachts hinauf, weil die Stadt schlief.",
    ja: "町が眠っている夜に、僕らは登った。",
    ar: "صعدنا ليلًا، لأن البلدة كانت نائمة.",
  },
  "You don’t tune a bell. You persuade it.": {
    de: "Eine Glocke stimmt man nicht. Man überredet sie.",
    ja: "鐘は調律するんじゃない。口説くんだ。",
    ar: "الجرس لا يُضبط. الجرس يُقنَع.",
  },
  "And then you wait, and you hope that nobody calls the fire brigade.": {
    de: "Und dann wartest du und hoffst, dass niemand die Feuerwehr ruft.",
    ja: "あとは待つだけ。消防車を呼ばれないよう祈りながら。",
    ar: "ثم تنتظر، وتأمل ألا يتصل أحد بالإطفاء.",
  },
  "They did, of course. Twice in one winter.": {
    de: "Doch, natürlich. Zweimal in einem Winter.",
    ja: "もちろん呼ばれた。ひと冬に二度も。",
    ar: "اتصلوا طبعًا. مرتين في شتاء واحد.",
  },
  "New: The lamp that stayed on": {
    de: "Neu: Die Lampe, die anblieb",
    ja: "新着：消えなかったランプ",
    ar: "جديد: المصباح الذي بقي مضاءً",
  },
  "34 min left": { de: "noch 34 Min.", ja: "残り34分", ar: "بقيت 34 دقيقة" },
  "12 min left": { de: "noch 12 Min.", ja: "残り12分", ar: "بقيت 12 دقيقة" },
  "New: Duel at the bakery": {
    de: "Neu: Duell in der Bäckerei",
    ja: "新着：パン屋の決闘",
    ar: "جديد: مبارزة في المخبز",
  },
  "Season finale": { de: "Staffelfinale", ja: "最終回", ar: "الحلقة الأخيرة" },
  Tonight: { de: "Heute Nacht", ja: "今夜", ar: "الليلة" },
  All: { de: "Alle", ja: "全部", ar: "الكل" },
  Short: { de: "Kurz", ja: "短め", ar: "قصير" },
  New: { de: "Neu", ja: "新着", ar: "جديد" },
  Calm: { de: "Ruhig", ja: "静か", ar: "هادئ" },
  Find: { de: "Suche", ja: "探す", ar: "بحث" },
  Shelf: { de: "Regal", ja: "本棚", ar: "الرف" },
  "minutes to go": { de: "Minuten noch", ja: "あと（分）", ar: "دقيقة متبقية" },
  "Quieter every minute": {
    de: "Jede Minute leiser",
    ja: "一分ごとに、静かに",
    ar: "أهدأ مع كل دقيقة",
  },
  "Tomorrow we start again at the last line you were awake for.": {
    de: "Morgen geht es beim letzten Satz weiter, den du noch gehört hast.",
    ja: "明日は、最後に起きていたところから。",
    ar: "غدًا نبدأ من آخر جملة سمعتها وأنت مستيقظ.",
  },
  "Good night": { de: "Gute Nacht", ja: "おやすみ", ar: "تصبح على خير" },
};
