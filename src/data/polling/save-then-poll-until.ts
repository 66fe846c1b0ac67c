import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { type PollOptions, poll } from './poll';

interface Options<Item> extends Omit<PollOptions, 'until'> {
  until: (record: Item) => boolean;
  /** Goes with the save and with every reload. */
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

/** Asks for work that the server does later, and follows it to its end. A refused save fails the run. */
export function saveThenPollUntil<Item extends BaseModel>(
  owner: Pick<Owner, 'app'>,
  record: Item,
  options: Options<Item>,
): Run<Item> {
  return spawn(owner, function* () {
    yield* record.save(options.query);
    return yield* pollUntil(owner, record, options);
  });
}
