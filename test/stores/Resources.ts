export interface Reference {
  readonly type: string;
  readonly id: string;
}

/** One record of the store, in the form in which JSON:API shows it. */
export interface Resource extends Reference {
  attributes: Readonly<Record<string, unknown>>;
  /** What it belongs to, by the relationship's name. */
  readonly relationships: Readonly<Record<string, Reference>>;
}

/** All records of a store in memory, each type's in the order of their creation. */
export class Resources {
  readonly #all = new Map<string, Resource>();
  #lastId = 0;

  add(
    type: string,
    attributes: Resource["attributes"],
    relationships: Resource["relationships"] = {},
  ): Resource {
    this.#lastId += 1;
    const resource = { type, id: `${this.#lastId}`, attributes, relationships };
    this.#all.set(keyOf(resource), resource);
    return resource;
  }

  find(type: string, id: string): Resource | undefined {
    return this.#all.get(keyOf({ type, id }));
  }

  ofType(type: string): Resource[] {
    return [...this.#all.values()].filter((resource) => resource.type === type);
  }

  childrenOf(parent: Reference, type: string): Resource[] {
    return this.ofType(type).filter((resource) => belongsTo(resource, parent));
  }

  /** The children that were given an order stand in it, before the others. */
  ordered(parent: Reference, type: string): Resource[] {
    const order = (this.find(parent.type, parent.id)?.attributes["order"] ?? []) as string[];
    const place = ({ id }: Resource): number =>
      order.includes(id) ? order.indexOf(id) : order.length;
    return this.childrenOf(parent, type).toSorted((one, other) => place(one) - place(other));
  }

  change(resource: Resource, attributes: Resource["attributes"]): void {
    resource.attributes = { ...resource.attributes, ...attributes };
  }

  /** Removes it with everything that belongs to it. */
  remove(resource: Resource): void {
    this.#all.delete(keyOf(resource));
    for (const other of this.#all.values()) {
      if (belongsTo(other, resource)) this.remove(other);
    }
  }
}

export function belongsTo({ relationships }: Resource, parent: Reference): boolean {
  return Object.values(relationships).some(
    ({ type, id }) => type === parent.type && id === parent.id,
  );
}

function keyOf({ type, id }: Reference): string {
  return `${type} ${id}`;
}
