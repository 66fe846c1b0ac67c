import { refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import type { Maybe } from '@lib/values/presence';
import type { BaseModel } from '../records/base-model';

interface Closable extends BaseModel {
  readonly status: Maybe<string>;
}

/**
 * Reads records again before something that belongs to them is saved, such as a line of a time card. Fails if a colleague has closed one
 * of them since the page was loaded. Otherwise, the save would change what was approved. `noun` is the records' name in the message.
 */
export function* expectOpen<Model extends Closable>(
  noun: string,
  records: readonly Model[],
  isOpen: (record: Model) => boolean,
): Flow {
  yield* all(records.map((record) => record.reload()));
  const closed = records.find((record) => !isOpen(record));
  if (!closed) return;

  const subject = records.length === 1 ? `This ${noun}` : `One of these ${noun}s`;
  throw refusal(`${subject} was ${closed.status ?? 'changed'} meanwhile, so it can no longer be changed.`);
}
