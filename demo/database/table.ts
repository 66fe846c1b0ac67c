/** A row's values by wire key. A relationship is a list of handles such as "customers/1". Never changed in place. */
export type Stored = Readonly<Record<string, unknown>>;

/** The rows of one resource type, with an index for each relationship that has been searched backwards. */
export class Table {
  readonly #indexes = new Map<string, Map<string, Set<string>>>();

  constructor(
    readonly rows = new Map<string, Stored>(),
    public lastId = 0,
  ) {}

  copy(): Table {
    return new Table(new Map(this.rows), this.lastId);
  }

  write(id: string, values: Stored | undefined): void {
    const previous = this.rows.get(id);

    for (const [key, index] of this.#indexes) {
      if (previous?.[key] === values?.[key]) continue;
      for (const handle of handlesIn(previous, key)) index.get(handle)?.delete(id);
      addToIndex(index, id, handlesIn(values, key));
    }

    if (values) this.rows.set(id, values);
    else this.rows.delete(id);
    if (Number(id) > this.lastId) this.lastId = Number(id);
  }

  /** The ids of the rows whose relationship `key` holds the handle. */
  idsPointingAt(key: string, handle: string): Iterable<string> {
    let index = this.#indexes.get(key);
    if (!index) {
      index = new Map();
      for (const [id, values] of this.rows) addToIndex(index, id, handlesIn(values, key));
      this.#indexes.set(key, index);
    }
    return index.get(handle) ?? [];
  }
}

export function handlesIn(values: Stored | undefined, key: string): readonly string[] {
  return (values?.[key] as readonly string[] | undefined) ?? [];
}

function addToIndex(index: Map<string, Set<string>>, id: string, handles: readonly string[]): void {
  for (const handle of handles) index.set(handle, (index.get(handle) ?? new Set<string>()).add(id));
}
