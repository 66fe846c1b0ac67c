import type { Flow } from '@core/tasks/run';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { BaseModel } from '../records/base-model';
import { ModelPersistence } from './model-persistence';

/** Answers whether the record is gone. One that the server keeps comes back, with the reasons as warnings. */
export function* destroyOrWarn(record: BaseModel): Flow<boolean> {
  const flashMessages = record.use(FlashMessages);
  const { isSuccessful, errors } = yield* record
    .use(ModelPersistence)
    .destroyRecords({ models: record, shouldShowErrors: false });

  for (const { detail } of errors) flashMessages.warning(detail);

  return isSuccessful;
}
