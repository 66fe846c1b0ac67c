import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { RecordList } from '@data/loading/record-list';
import type { Query } from '@data/server/query';

const MINUTE_MS = 60_000;

interface PeekOptions {
  pageLimit?: number;
  /** After so many minutes, the next call loads the records again. */
  maxAge?: number;
  queryOptions?: Query;
}

/** Loads all records of a type once for all callers, without a service for each type. */
export class PowerPeek extends Service {
  readonly #lists = new Map<string, unknown>();

  /** The options of the first call for a type also hold for all later ones. */
  all<Name extends RecordName>(
    type: Name,
    { pageLimit = 25, maxAge = 60, queryOptions }: PeekOptions = {},
  ): Run<readonly RecordOf<Name>[]> {
    const list =
      (this.#lists.get(type) as RecordList<Name> | undefined) ??
      new RecordList(this, type, {
        query: { page: { limit: pageLimit }, ...queryOptions },
        holds: () => true,
        freshForMs: maxAge * MINUTE_MS,
      });
    this.#lists.set(type, list);

    return list.load();
  }
}
