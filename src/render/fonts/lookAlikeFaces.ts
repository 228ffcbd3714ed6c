/**
 * Declares the look-alike families that ship with the application, and that of missing letters; each
 * file loads on first use.
 */
import "@fontsource-variable/arimo/wght-italic.css";
import "@fontsource-variable/arimo/wght.css";
import "@fontsource-variable/inter/wght-italic.css";
import "@fontsource-variable/inter/wght.css";
import "@fontsource-variable/jost/wght-italic.css";
import "@fontsource-variable/jost/wght.css";
import "@fontsource-variable/libre-baskerville/wght-italic.css";
import "@fontsource-variable/libre-baskerville/wght.css";
import "@fontsource-variable/nunito-sans/wght-italic.css";
import "@fontsource-variable/nunito-sans/wght.css";
import "@fontsource/dejavu-mono/latin-400-italic.css";
import "@fontsource/dejavu-mono/latin-400.css";
import "@fontsource/dejavu-mono/latin-700-italic.css";
import "@fontsource/dejavu-mono/latin-700.css";
import "./missingLetters.css";
