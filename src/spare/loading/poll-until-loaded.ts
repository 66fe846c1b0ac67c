import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import type { Query } from '@data/server/query';

interface Options<Item> {
  /** Whether the server is still working on the record. */
  isLoading: (record: Item) => boolean;
  include?: Query['include'];
}

/** Reads the unfinished records of a list again every ten seconds, until the server has finished with all of them. */
export function pollUntilLoaded<Name extends RecordName>(
  owner: Pick<Owner, 'app'>,
  type: Name,
  records: readonly RecordOf<Name>[],
  { isLoading, include }: Options<RecordOf<Name>>,
): Run<void> {
  const until = () => !records.some(isLoading);

  return poll(owner, { every: 10_000, startsAtOnce: true, isGated: false, until }, () => {
    const ids = records.filter(isLoading).map(({ id }) => id);
    return owner.app.use(QueryAll).byIds(type, ids, { include });
  });
}
