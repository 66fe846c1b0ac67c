import type { Flow } from '@core/tasks/run';
import { ModelPersistence } from '@data/persistence/model-persistence';
import type { BaseModel } from '@data/records/base-model';
import type { Query } from '@data/server/query';

/** Saves new records, shows any refusal, and drops those that were refused. Answers whether all were saved. */
export function* saveNew(records: readonly BaseModel[], query?: Query): Flow<boolean> {
  const [first] = records;
  if (!first) return true;

  const { isSuccessful } = yield* first.use(ModelPersistence).save({ models: records, query });
  for (const record of records) if (record.isNew) record.rollback();

  return isSuccessful;
}
