import { refusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';

export const NOT_PERMITTED = 'You are not permitted to edit the certification due to its current status.';

/**
 * Fails if the user may not edit or delete the certification any more. The branch may have approved it while the trucker had the
 * page open.
 */
export function* checkMayEdit(certification: RecordOf<'certification'>): Flow {
  if (certification.isNew || certification.isSessionUserManagerOfBranch) return;

  const load = certification.use(Fetch).attribute('certification', certification.id, 'status');
  // If the certification was deleted meanwhile, the save or the delete itself deals with that.
  const status = yield* orIfRefused(load, undefined);
  if (status === undefined || certification.newStatuses.some((each) => each === status)) return;

  throw refusal(NOT_PERMITTED);
}
