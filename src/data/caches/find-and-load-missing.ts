import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { NODE } from '@core/store/store-record';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { Departures } from '../loading/departures';
import { collectByIds } from '../paging/collect-by-ids';
import type { Query } from '../server/query';
import { FetchTimes } from '../store/fetch-times';
import { Store } from '../store/store';

export class FindAndLoadMissing extends Service {
  /** Returns the records with these ids, in the store's order. Records that are missing or too old are fetched first. */
  all<Name extends RecordName>(
    type: Name,
    ids: readonly (string | number)[],
    query: Query = {},
  ): Run<RecordOf<Name>[]> {
    const store = this.use(Store);
    const times = this.use(FetchTimes);
    const wanted = new Set(ids.map(String));

    return spawn(this, function* () {
      const stale = times.takeStale([...wanted].flatMap((id) => store.peek(type, id)?.[NODE] ?? []));
      yield* this.use(Departures).renew(stale);
      for (const { id, record } of stale) if (!record) wanted.delete(id);

      const missing = [...wanted].filter((id) => !store.peek(type, id));
      yield* collectByIds(missing, function* (id, page): Flow<RecordOf<Name>[]> {
        const records = yield* unlinked(() => store.query(type, { page, ...query, filter: { id } }));
        for (const record of records) times.note(record[NODE]);
        return records;
      });

      return store.peekAll(type).filter((record) => wanted.has(record.id));
    });
  }
}
