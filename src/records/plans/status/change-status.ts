import { ServerError } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveAction } from '@data/persistence/save-action';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { isBefore } from '@lib/dates/compare-dates';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { type NewStatus, PLAN_TRANSITIONS } from './plan-transitions';

export interface StatusChange {
  newStatus: NewStatus;
  comment?: string | null;
  jobProductionPlanCancellationReasonType?: RecordOf<'job-production-plan-cancellation-reason-type'> | null;
  skipValidateRequiredMixDesigns?: boolean;
  /** The meta keys that the screen shows, to be reloaded with the plan. */
  meta?: Query['meta'];
}

const HISTORY = 'job-production-plan-status-changes,job-production-plan-status-changes.changed-by';

/** They bring back a plan whose shifts were cancelled with it. */
const REVIVALS: readonly NewStatus[] = ['uncancel', 'unabandoned'];

export function* changeStatus(plan: RecordOf<'job-production-plan'>, change: StatusChange): Flow {
  const { newStatus, comment, jobProductionPlanCancellationReasonType: reason, meta } = change;
  const reload = () => plan.reload({ include: HISTORY, meta });
  const action = plan
    .use(Store)
    .create(PLAN_TRANSITIONS[newStatus].action, { jobProductionPlanId: plan.id, comment });
  if (reason && 'jobProductionPlanCancellationReasonType' in action)
    action.jobProductionPlanCancellationReasonType = reason;
  if ('skipValidateRequiredMixDesigns' in action)
    action.skipValidateRequiredMixDesigns = change.skipValidateRequiredMixDesigns ?? false;

  yield* saveAction(action, reload);

  if (newStatus === 'abandoned' || newStatus === 'cancelled') {
    plan
      .use(FlashMessages)
      .success(
        'Related tenders and shifts were cancelled (where possible), and cancellation notifications were sent.',
      );
  }

  try {
    yield* reload();
    const isRevived = REVIVALS.includes(newStatus);
    const isScrapped = newStatus === 'scrapped';
    if (
      isRevived ||
      isScrapped ||
      (plan.isPlanCancelledOrAbandoned && plan.peek('jobScheduleShifts').length > 0)
    )
      yield* plan.reloadRelationship('jobScheduleShifts');

    const shifts = plan.peek('jobScheduleShifts');
    const { formattedJobName: name } = plan;
    const flashMessages = plan.use(FlashMessages);

    if (isRevived && shifts.length > 0 && shifts.every(({ cancelledAt }) => cancelledAt))
      flashMessages.warnOfEach('The trucks are still cancelled. Add new shifts for:', name);

    const now = plan.use(Clock).now();
    const standing = shifts.filter(({ cancelledAt, startAt }) => !cancelledAt && isBefore(now, startAt));
    if (isScrapped && standing.length > 0)
      flashMessages.warnOfEach(
        'Trucks may still come, unless you cancel them:',
        `${name}: ${countOf(standing.length, 'shift')}`,
      );
  } catch (failure) {
    if (!(failure instanceof ServerError)) throw failure;

    // Passed on, it would read as a refused change, and the server does refuse to make one again.
    plan
      .use(FlashMessages)
      .warning(
        'The status was changed, but the plan could not be loaded again. This page may be out of date.',
      );
  }
}
