import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import type { BaseModel } from '../records/base-model';
import { type PollOptions, poll } from './poll';

interface Options<Item> extends Pick<PollOptions, 'every' | 'isGated' | 'mostPasses'> {
  until: (record: Item) => boolean;
}

/**
 * Reloads a record until the server has finished with it. The user is waiting for the result, so this goes on even while other
 * polls pause (see `PollGate`).
 */
export function pollUntil<Item extends BaseModel>(
  owner: Pick<Owner, 'app'>,
  record: Item,
  { until, isGated = false, ...options }: Options<Item>,
): Run<Item> {
  return spawn(owner, function* () {
    yield* poll(owner, { ...options, isGated, until: () => until(record) }, () => record.reload());
    return record;
  });
}
