import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { type PollOptions, poll } from './poll';

interface Options<Item> extends Pick<PollOptions, 'every' | 'isGated'> {
  until: (record: Item) => boolean;
  /** Goes with every reload. */
  query?: Query;
}

/** Reloads a record until the server has finished with it. The user is waiting, so by default the gate does not apply. */
export function pollUntil<Item extends BaseModel>(
  owner: Pick<Owner, 'app'>,
  record: Item,
  { until, query, every, isGated = false }: Options<Item>,
): Run<Item> {
  return spawn(owner, function* () {
    yield* poll(owner, { every, isGated, until: () => until(record) }, () => record.reload(query));
    return record;
  });
}
