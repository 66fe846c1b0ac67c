import { handlesIn, type Stored } from '@demo/database/table';
import type { DemoServer } from '@demo/server/demo-server';

export interface Write {
  /** The written values. Undefined for a row that was deleted. */
  values?: Stored;
  isNew: boolean;
  /** The rows that were there before and that it belongs to, such as "customers/1". */
  links: readonly string[];
}

/** By row. */
export type Written = ReadonlyMap<string, Write>;

const BOOKKEEPING = /^_|^(created|updated)-(at|by)$/;

/** Records that the client creates only to read what the server works out. */
const CALCULATION_TYPE = /-(infos|checksums|calculators)$/;

/** Returns a function that tells what has been written on the server since. */
export function watchWrites({ db }: DemoServer): () => Written {
  const read = () => db.schema.types.map((type) => [type, new Map(db.tables.of(type.type).rows)] as const);
  const before = new Map(read());
  const existed = new Set(
    [...before].flatMap(([{ type }, rows]) => Array.from(rows.keys(), (id) => `${type}/${id}`)),
  );

  return () => {
    const written = new Map<string, Write>();

    for (const [type, rows] of read()) {
      const old = before.get(type);

      for (const [id, row] of rows) {
        const previous = old?.get(id);
        const isCalculation =
          CALCULATION_TYPE.test(type.type) ||
          row['should-persist'] === false ||
          row['skip-persistence'] === true;
        if (row === previous || isCalculation) continue;

        const keys = Object.keys({ ...previous, ...row }).filter(
          (key) => !BOOKKEEPING.test(key) && JSON.stringify(row[key]) !== JSON.stringify(previous?.[key]),
        );
        if (keys.length === 0) continue;

        written.set(`${type.type}/${id}`, {
          values: Object.fromEntries(keys.map((key) => [key, row[key]])),
          isNew: !previous,
          links: [...type.relationships.keys()]
            .flatMap((key) => handlesIn(row, key))
            .filter((link) => existed.has(link)),
        });
      }

      for (const id of old?.keys() ?? [])
        if (!rows.has(id)) written.set(`${type.type}/${id}`, { isNew: false, links: [] });
    }
    return written;
  };
}
