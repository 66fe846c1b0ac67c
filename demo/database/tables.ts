import { type Stored, Table } from './table';

const EMPTY = new Table();

/** All stored values. A copy shares each table until either side writes to it, so a test's own data costs nothing. */
export class Tables {
  readonly #unsharedTables = new Set<Table>();
  #undoLog: (() => void)[] | undefined;

  constructor(private readonly tables = new Map<string, Table>()) {}

  copy(): Tables {
    this.#unsharedTables.clear();
    return new Tables(new Map(this.tables));
  }

  /** For reading only. */
  of(type: string): Table {
    return this.tables.get(type) ?? EMPTY;
  }

  write(type: string, id: string, values: Stored | undefined): void {
    const table = this.#writable(type);
    const previous = table.rows.get(id);

    this.#undoLog?.push(() => table.write(id, previous));
    table.write(id, values);
  }

  /** Keeps all the writes of `work`, or none of them when it throws. */
  transaction<T>(work: () => T): T {
    const undoLog: (() => void)[] = [];
    this.#undoLog = undoLog;

    try {
      return work();
    } catch (failure) {
      for (const undo of undoLog.toReversed()) undo();
      throw failure;
    } finally {
      this.#undoLog = undefined;
    }
  }

  #writable(type: string): Table {
    let table = this.of(type);
    if (!this.#unsharedTables.has(table)) {
      table = table.copy();
      this.#unsharedTables.add(table);
      this.tables.set(type, table);
    }
    return table;
  }
}
