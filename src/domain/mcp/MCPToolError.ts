type Failure =
  | { readonly kind: "unknownTool"; readonly name: string }
  | { readonly kind: "missingArgument"; readonly key: string }
  | { readonly kind: "invalidArgument"; readonly key: string; readonly why: string }
  | { readonly kind: "notFound"; readonly what: string }
  | { readonly kind: "unreadableFiles" | "expected" | "failed"; readonly message: string };

/** A failure that a tool foresees, in words that tell the agent what to do about it. */
export class MCPToolError extends Error {
  override readonly name = "MCPToolError";
  readonly error: Failure;

  private constructor(error: Failure) {
    super(messageOf(error));
    this.error = error;
  }

  static unknownTool(name: string): MCPToolError {
    return new MCPToolError({ kind: "unknownTool", name });
  }
  static missingArgument(key: string): MCPToolError {
    return new MCPToolError({ kind: "missingArgument", key });
  }
  static invalidArgument(key: string, why: string): MCPToolError {
    return new MCPToolError({ kind: "invalidArgument", key, why });
  }
  /** What an id should have named: "Row " and the id. */
  static notFound(what: string): MCPToolError {
    return new MCPToolError({ kind: "notFound", what });
  }
  /** Files that the agent named can't be read or written. */
  static unreadableFiles(message: string): MCPToolError {
    return new MCPToolError({ kind: "unreadableFiles", message });
  }
  /** The agent could have known: a store isn't set up, no project is open. */
  static expected(message: string): MCPToolError {
    return new MCPToolError({ kind: "expected", message });
  }
  /** This should have worked. */
  static failed(message: string): MCPToolError {
    return new MCPToolError({ kind: "failed", message });
  }

  /** Whether the call or the state of things is to blame, not the application. */
  get isClientError(): boolean {
    return this.error.kind !== "failed";
  }

  /** The same failure, told of one operation of a batch. */
  inOperation(index: number, tool: string): MCPToolError {
    const { error } = this;
    const operation = `operations[${index}]`;
    switch (error.kind) {
      case "unknownTool":
        return MCPToolError.invalidArgument(
          `${operation}.tool`,
          `${error.name} is not an editing tool`,
        );
      case "missingArgument":
      case "invalidArgument":
        return new MCPToolError({ ...error, key: `${operation}.arguments.${error.key}` });
      case "notFound":
        return MCPToolError.notFound(`${error.what} (${operation}, ${tool})`);
      default:
        return new MCPToolError({ ...error, message: `${operation} (${tool}): ${error.message}` });
    }
  }
}

function messageOf(error: Failure): string {
  switch (error.kind) {
    case "unknownTool":
      return `Unknown tool: ${error.name}`;
    case "missingArgument":
      return `Missing required argument: ${error.key}`;
    case "invalidArgument":
      return `Invalid argument '${error.key}': ${error.why}`;
    case "notFound":
      return `${error.what} not found — call get_project for current ids`;
    default:
      return error.message;
  }
}
