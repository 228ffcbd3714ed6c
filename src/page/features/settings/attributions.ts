/** The works of others that ship with the application. They are named alike in every language. */
export interface Attribution {
  readonly title: string;
  readonly subtitle: string;
  readonly license: string;
  readonly url: string;
  /** The name of the place that it leads to. */
  readonly site: string;
}

const OPEN_FONT = "SIL Open Font License";
const IN_TEMPLATES = "Used in templates";

/** The attributions by category, as they are listed. */
export const ATTRIBUTIONS: Readonly<Record<string, readonly Attribution[]>> = {
  Icons: [
    {
      title: "Lucide",
      subtitle: "In the window and in templates",
      license: "ISC License",
      url: "https://lucide.dev",
      site: "Lucide",
    },
  ],
  Fonts: [
    font("Inter", "Stands in for the system font"),
    font("Arimo", "Stands in for Helvetica Neue"),
    font("Nunito Sans", "Stands in for Avenir Next"),
    font("Jost", "Stands in for Futura"),
    font("Libre Baskerville", "Stands in for Baskerville"),
    font("DejaVu Mono", "Stands in for Menlo", "Bitstream Vera License"),
    font("Abril Fatface", IN_TEMPLATES),
    font("Barlow Condensed", IN_TEMPLATES),
    font("Bricolage Grotesque", IN_TEMPLATES),
    font("Cormorant", IN_TEMPLATES),
    font("Courier Prime", IN_TEMPLATES),
    font("DM Serif Display", IN_TEMPLATES),
    font("Fraunces", IN_TEMPLATES),
    font("Gabarito", IN_TEMPLATES),
    font("Host Grotesk", IN_TEMPLATES),
    font("Instrument Sans", IN_TEMPLATES),
    font("Instrument Serif", IN_TEMPLATES),
    font("League Spartan", IN_TEMPLATES),
    font("Newsreader", IN_TEMPLATES),
    font("Outfit", IN_TEMPLATES),
    font("Space Mono", IN_TEMPLATES),
    font("Unbounded", IN_TEMPLATES),
    font("Young Serif", IN_TEMPLATES),
  ],
};

function font(title: string, subtitle: string, license = OPEN_FONT): Attribution {
  const page = title.toLowerCase().replaceAll(" ", "-");
  const url = `https://fontsource.org/fonts/${page}`;
  return { title, subtitle, license, url, site: "Fontsource" };
}
