let make = randomId;

/** A fresh id: a random UUID in upper case. */
export function newId(): string {
  return make();
}

function randomId(): string {
  return crypto.randomUUID().toUpperCase();
}

/** The edit as one that makes the same new ids in each run: run on two documents, it adds the same things. */
export function withSameIds<Values extends readonly unknown[], Result>(
  edit: (...values: Values) => Result,
): (...values: Values) => Result {
  const ids: string[] = [];
  return (...values) => {
    const outer = make;
    let count = 0;
    make = () => (ids[count++] ??= randomId());
    try {
      return edit(...values);
    } finally {
      make = outer;
    }
  };
}
