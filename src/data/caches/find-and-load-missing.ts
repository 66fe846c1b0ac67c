import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { idsByRequest } from '../loading/long-filters';
import { patiently } from '../loading/patiently';
import type { Query } from '../server/query';
import { Store } from '../store/store';

export class FindAndLoadMissing extends Service {
  /** The records with these ids, in the store's order, after fetching those that are not held. */
  all<Name extends RecordName>(
    type: Name,
    ids: readonly (string | number)[],
    query: Query = {},
  ): Run<RecordOf<Name>[]> {
    const store = this.use(Store);
    const wanted = new Set(ids.map(String));

    return spawn(this, function* () {
      for (const some of idsByRequest([...wanted], query)) {
        const missingIds = () => some.filter((id) => !store.peek(type, id));

        for (let missing = missingIds(); missing.length > 0;) {
          // The server's own page size could cut the answer short, and so could its cap.
          const request = { page: { limit: missing.length }, ...query, filter: { id: missing } };
          const { hasNextPage } = yield* patiently(() => unlinked(() => store.query(type, request)));

          const rest = missingIds();
          missing = hasNextPage && rest.length < missing.length ? rest : [];
        }
      }

      return store.peekAll(type).filter((record) => wanted.has(record.id));
    });
  }
}
