/**
 * Finds the sentences that the stores' checks and uploads compose, and the page passes to `message`
 * when they are whole.
 */
import { type ESTree, Visitor } from "vite";

/** The folders of `src` whose sentences the wizards of the stores show. */
const FOLDERS =
  /^(?:domain\/(?:store|appStoreConnect|googlePlay)|page\/(?:features\/uploads|lib\/(?:appStoreConnect|googlePlay))|host\/(?:stores|secrets))\/|^host\/handlers\/register(?:AppStoreConnect|GooglePlay)Handlers/;

/**
 * The host also writes logs, requests and the demo's sample texts. What it says to the user are the
 * reasons of the stores' failures, the answers of connection tests, and errors that are sentences:
 * those without a full stop are faults of the program.
 */
const HOST = /^host\//;
const FAILURE = /Failure$|^StoreCallError$/;
const SPOKEN_FIELD = /^(?:message|failureMessage|testConnection)$|Message$/;
const SPOKEN = /^\p{Lu}[^]* /u;

/** Starts like a sentence or with a value, and ends like one. Names, keys and logs don't. */
const SENTENCE = /^(?:\p{Lu}|["\d]|%@|%lld)[^]* [^]*[.…]$/u;
/** Templates may also end with a value: "Rendering %@", "%@ returned %lld: %@". */
const OPEN_SENTENCE = /^(?:\p{Lu}[\p{L}']* .+|%@ .+: %@)$/u;

/** The names of whole numbers, which `message` matches as such. */
const NUMBER =
  /(?:count|\blength|\bstatus|\bnumber|\bfewest|\bmost)$|\b(?:MIN|MAX|RECOMMENDED)_\w+$/i;

/** The sentences of a file, with the placeholders of catalogs where its templates have values. */
export function storeSentences(
  file: string,
  code: string,
  program: ESTree.Program,
): readonly string[] {
  const place = file.replaceAll("\\", "/");
  if (!FOLDERS.test(place)) return [];
  const constants = new Map<string, ESTree.Expression | undefined>();
  /** What each function of one record returns; others say what their callers pass. */
  const returns = new Map<string, ESTree.Expression[]>();
  let current: ESTree.Expression[] = [];
  const literals: ESTree.Expression[] = [];
  /** Lines of a report, which is never looked up whole. */
  const lines = new Set<ESTree.Node>();
  /** Where the host speaks, whether or not in sentences. */
  const spoken: ESTree.Node[] = [];
  const errors: ESTree.Node[] = [];
  const written = ({ start, end }: ESTree.Node): string => code.slice(start, end);
  new Visitor({
    CallExpression(node) {
      if (FAILURE.test(written(node.callee))) spoken.push(...node.arguments);
    },
    NewExpression(node) {
      if (FAILURE.test(written(node.callee))) spoken.push(...node.arguments);
      if (written(node.callee) === "Error") errors.push(...node.arguments);
    },
    Property({ key, value }) {
      if (SPOKEN_FIELD.test(written(key))) spoken.push(value);
    },
    VariableDeclarator({ id, init }) {
      if (init && SPOKEN_FIELD.test(written(id))) spoken.push(init);
      // A name that is declared twice could be either.
      if (id.type === "Identifier") {
        constants.set(id.name, constants.has(id.name) ? undefined : (init ?? undefined));
      }
    },
    FunctionDeclaration({ id, params }) {
      current = [];
      if (id && params.length === 1) returns.set(id.name, current);
    },
    ReturnStatement({ argument }) {
      if (argument) current.push(argument);
    },
    ArrayExpression({ elements }) {
      for (const element of elements) if (element) lines.add(element);
    },
    Literal(node) {
      literals.push(node);
    },
    TemplateLiteral(node) {
      literals.push(node);
    },
  }).visit(program);

  /** All that an expression can say; none where only the running application knows. */
  const wordings = (node: ESTree.Expression): readonly string[] | undefined => {
    if (node.type === "Literal") return typeof node.value === "string" ? [node.value] : undefined;
    if (node.type === "TemplateLiteral") return templateWordings(node);
    if (node.type === "Identifier") {
      const value = constants.get(node.name);
      return value && value.type !== "Identifier" ? wordings(value) : undefined;
    }
    if (node.type === "ConditionalExpression") return either([node.consequent, node.alternate]);
    if (node.type !== "CallExpression" || node.callee.type !== "Identifier") return undefined;
    return either(returns.get(node.callee.name) ?? []);
  };
  const either = (nodes: readonly ESTree.Expression[]): readonly string[] | undefined => {
    const known = nodes.map(wordings).filter((texts) => texts !== undefined);
    return known.length > 0 && known.length === nodes.length ? known.flat() : undefined;
  };
  const templateWordings = ({ quasis, expressions }: ESTree.TemplateLiteral): readonly string[] => {
    let texts = [quasis[0]?.value.cooked ?? ""];
    for (const [index, expression] of expressions.entries()) {
      const name = code.slice(expression.start, expression.end);
      const values = wordings(expression) ?? [NUMBER.test(name) ? "%lld" : "%@"];
      const next = quasis[index + 1]?.value.cooked ?? "";
      texts = texts.flatMap((text) => values.map((value) => text + value + next));
    }
    return texts;
  };
  const endsWithValue = (node: ESTree.Expression): boolean =>
    node.type === "TemplateLiteral" && node.quasis.at(-1)?.value.cooked === "" && !lines.has(node);
  const isWithin = (places: readonly ESTree.Node[], { start, end }: ESTree.Node): boolean =>
    places.some((outer) => outer.start <= start && end <= outer.end);
  const isSaid = (node: ESTree.Expression, text: string): boolean => {
    const isSentence = SENTENCE.test(text) || (endsWithValue(node) && OPEN_SENTENCE.test(text));
    if (!HOST.test(place)) return isSentence;
    return isWithin(spoken, node) ? SPOKEN.test(text) : isSentence && isWithin(errors, node);
  };
  return literals.flatMap((node) => (wordings(node) ?? []).filter((text) => isSaid(node, text)));
}
