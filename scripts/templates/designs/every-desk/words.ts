import type { Dictionary } from "../../kit/translatedPictures.ts";

export const WORDS: Dictionary = {
  "The Lighthouse": { de: "Der Leuchtturm", ja: "灯台", ar: "المنارة" },
  "The lighthouse had been for sale for eleven years, and in all that time only one person had asked about the price.":
    {
      de: "Der Leuchtturm stand seit elf Jahren zum Verkauf, und in all der Zeit hatte nur ein Mensch nach dem Preis gefragt.",
      ja: "灯台は十一年前から売りに出ていたが、値段をたずねた人は、その間にたった一人だった。",
      ar: "كانت المنارة معروضة للبيع منذ أحد عشر عامًا، ولم يسأل عن ثمنها طوال ذلك الوقت سوى شخص واحد.",
    },
  "She came on a Tuesday, in a coat too thin for the wind, and she did not look at the sea once.": {
    de: "Sie kam an einem Dienstag, in einem Mantel, der zu dünn war für den Wind, und sah kein einziges Mal aufs Meer.",
    ja: "彼女は火曜日に、風には薄すぎるコートでやって来て、一度も海を見なかった。",
    ar: "جاءت يوم ثلاثاء، بمعطف أرقّ من أن يصد الريح، ولم تنظر إلى البحر مرة واحدة.",
  },
  "She came on a Tuesday, in a coat too thin for the wind, and": {
    de: "Sie kam an einem Dienstag, in einem Mantel, der zu dünn war für den Wind, und ",
    ja: "彼女は火曜日に、風には薄すぎるコートでやって来て、",
    ar: "جاءت يوم ثلاثاء، بمعطف أرقّ من أن يصد الريح، ",
  },
  "she did not look at the sea once": {
    de: "sah kein einziges Mal aufs Meer",
    ja: "一度も海を見なかった",
    ar: "ولم تنظر إلى البحر مرة واحدة",
  },
  "“Does it still work?” she said.": {
    de: "„Geht es noch?“, fragte sie.",
    ja: "「まだ動きますか」と彼女は言った。",
    ar: "قالت: «هل ما زال يعمل؟»",
  },
  "“The light?” said Anselm. “It never stopped. It’s the ships that did.”": {
    de: "„Das Licht?“, sagte Anselm. „Das hat nie aufgehört. Nur die Schiffe.“",
    ja: "「灯りかい」とアンセルムは言った。「止まったことはない。来なくなったのは船のほうさ」",
    ar: "قال أنسلم: «الضوء؟ لم يتوقف قط. السفن هي التي توقفت.»",
  },
  "“The light?” said Anselm. “": {
    de: "„Das Licht?“, sagte Anselm. „",
    ja: "「灯りかい」とアンセルムは言った。「",
    ar: "قال أنسلم: «الضوء؟ ",
  },
  "It never stopped.": {
    de: "Das hat nie aufgehört.",
    ja: "止まったことはない。",
    ar: "لم يتوقف قط.",
  },
  "It’s the ships that did.”": {
    de: " Nur die Schiffe.“",
    ja: "来なくなったのは船のほうさ」",
    ar: " السفن هي التي توقفت.»",
  },
  "She wrote that down. She wrote everything down, he noticed, in a notebook held shut with a rubber band, and when she had written it she looked at the sentence for a while as if it might get up and leave.":
    {
      de: "Sie schrieb das auf. Sie schrieb alles auf, fiel ihm auf, in ein Heft mit einem Gummiband, und dann sah sie den Satz eine Weile an, als könnte er aufstehen und gehen.",
      ja: "彼女はそれを書きとめた。何でも書きとめるのだと彼は気づいた。輪ゴムでとめた手帳に書き終えると、その一文が立ち上がって出て行くのを恐れるように、しばらく見つめていた。",
      ar: "دوّنت ذلك. كانت تدوّن كل شيء، كما لاحظ، في دفتر يشدّه رباط مطاطي، ثم تتأمل الجملة قليلًا كأنها قد تنهض وترحل.",
    },
  "She wrote that down.": {
    de: "Sie schrieb das auf. ",
    ja: "彼女はそれを書きとめた。",
    ar: "دوّنت ذلك. ",
  },
  "She wrote everything down, he noticed,": {
    de: "Sie schrieb alles auf, fiel ihm auf,",
    ja: "何でも書きとめるのだと彼は気づいた。",
    ar: "كانت تدوّن كل شيء، كما لاحظ،",
  },
  "in a notebook held shut with a rubber band, and when she had written it she looked at the sentence for a while as if it might get up and leave.":
    {
      de: " in ein Heft mit einem Gummiband, und dann sah sie den Satz eine Weile an, als könnte er aufstehen und gehen.",
      ja: "輪ゴムでとめた手帳に書き終えると、その一文が立ち上がって出て行くのを恐れるように、しばらく見つめていた。",
      ar: " في دفتر يشدّه رباط مطاطي، ثم تتأمل الجملة قليلًا كأنها قد تنهض وترحل.",
    },
  "“I’ll take it,” she said. “But I have to warn you. I’m a terrible sleeper.”": {
    de: "„Ich nehme ihn“, sagte sie. „Aber ich warne Sie. Ich schlafe furchtbar schlecht.“",
    ja: "「いただきます」と彼女は言った。「でも、お断りしておきます。私、眠るのがとても下手なんです」",
    ar: "قالت: «سآخذها. لكن عليّ أن أحذّرك. نومي سيئ للغاية.»",
  },
  "keep!": { de: "bleibt!", ja: "残す！", ar: "أبقِها!" },
  "She did not look at the sea once. New line. Does it still work,": {
    de: "Sie sah kein einziges Mal aufs Meer. Neue Zeile. Geht es noch, ",
    ja: "一度も海を見なかった。改行。まだ動きますか、",
    ar: "لم تنظر إلى البحر مرة واحدة. سطر جديد. هل ما زال يعمل، ",
  },
  "she said": { de: "fragte sie", ja: "と彼女は言った", ar: "قالت" },
  "She came on a Tuesday": {
    de: "Sie kam an einem Dienstag",
    ja: "彼女は火曜日に",
    ar: "جاءت يوم ثلاثاء",
  },
  "Letter to Jo": { de: "Brief an Jo", ja: "ジョーへの手紙", ar: "رسالة إلى جو" },
  "You asked about the garden": {
    de: "Du wolltest vom Garten hören",
    ja: "庭のことを聞いてくれたね",
    ar: "سألتَ عن الحديقة",
  },
  "Things I overheard": { de: "Aufgeschnappt", ja: "耳にした言葉", ar: "أشياء سمعتها" },
  "“He’s not lost, he’s early”": {
    de: "„Er ist nur zu früh“",
    ja: "「迷子じゃない、早いだけ」",
    ar: "«ليس تائهًا، بل مبكّر»",
  },
  "Speech, 4 minutes": { de: "Rede, 4 Minuten", ja: "スピーチ、四分", ar: "كلمة، 4 دقائق" },
  "Thank you all for the chairs": {
    de: "Danke euch allen für die Stühle",
    ja: "椅子をありがとう",
    ar: "شكرًا لكم على الكراسي",
  },
  Soup: { de: "Suppe", ja: "スープ", ar: "حساء" },
  "Onions. More onions.": {
    de: "Zwiebeln. Mehr Zwiebeln.",
    ja: "玉ねぎ。もっと玉ねぎ。",
    ar: "بصل. مزيد من البصل.",
  },
  File: { de: "Ablage", ja: "ファイル", ar: "ملف" },
  Edit: { de: "Bearbeiten", ja: "編集", ar: "تحرير" },
  View: { de: "Darstellung", ja: "表示", ar: "عرض" },
  "Tue 9:41": { de: "Di. 9:41", ja: "火 9:41", ar: "الثلاثاء 9:41" },
  "Five sheets": { de: "Fünf Blätter", ja: "五枚", ar: "خمس أوراق" },
  Sheets: { de: "Blätter", ja: "原稿", ar: "الأوراق" },
  "184 words": { de: "184 Wörter", ja: "312文字", ar: "142 كلمة" },
  now: { de: "jetzt", ja: "今", ar: "الآن" },
  Sun: { de: "So.", ja: "日曜", ar: "الأحد" },
  Fri: { de: "Fr.", ja: "金曜", ar: "الجمعة" },
  May: { de: "Mai", ja: "五月", ar: "مايو" },
};
