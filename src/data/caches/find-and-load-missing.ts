import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { NODE } from '@core/store/store-record';
import { type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { Departures } from '../loading/departures';
import { idsByRequest } from '../loading/long-filters';
import { patiently } from '../loading/patiently';
import type { Query } from '../server/query';
import { FetchTimes } from '../store/fetch-times';
import { Store } from '../store/store';

export class FindAndLoadMissing extends Service {
  /** The records with these ids, in the store's order, after fetching those that are not held or are stale. */
  all<Name extends RecordName>(
    type: Name,
    ids: readonly (string | number)[],
    query: Query = {},
  ): Run<RecordOf<Name>[]> {
    const store = this.use(Store);
    const times = this.use(FetchTimes);
    const wanted = new Set(ids.map(String));
    const nodesOf = (some: readonly string[]) => some.flatMap((id) => store.peek(type, id)?.[NODE] ?? []);

    return spawn(this, function* () {
      const stale = times.takeStale(nodesOf([...wanted]));
      yield* this.use(Departures).renew(stale);
      for (const { id, record } of stale) if (!record) wanted.delete(id);

      for (const some of idsByRequest([...wanted], query)) {
        const missingIds = () => some.filter((id) => !store.peek(type, id));

        for (let missing = missingIds(); missing.length > 0;) {
          // The server's own page size could cut the answer short, and so could its cap.
          const request = { page: { limit: missing.length }, ...query, filter: { id: missing } };
          const { hasNextPage } = yield* patiently(() => unlinked(() => store.query(type, request)));

          for (const node of nodesOf(missing)) times.note(node);

          const rest = missingIds();
          missing = hasNextPage && rest.length < missing.length ? rest : [];
        }
      }

      return store.peekAll(type).filter((record) => wanted.has(record.id));
    });
  }
}
