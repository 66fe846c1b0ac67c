import type { WritableValues } from '@core/reactive/assign';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { isBrokeredByDefault } from './customer-lineup-is-brokered';
import { LineupOfPlan } from './lineup-of-plan';

type Shift = RecordOf<'job-schedule-shift'> | RecordOf<'lineup-view-only.job-schedule-shift'>;
export type LineupShift =
  | RecordOf<'lineup-job-schedule-shift'>
  | RecordOf<'lineup-view-only.lineup-job-schedule-shift'>;
type Plan = Pick<RecordOf<'job-production-plan'>, 'id' | 'customerId' | 'areShiftsExpectingTimeCards'>;

/**
 * Without a `truckerId`, the shift keeps its trucker. Without a `lineupId`, a new lineup shift joins the lineup of its plan.
 */
type Choices = WritableValues<RecordOf<'lineup-job-schedule-shift'>>;

/** Puts a planned shift on a lineup, with or without a trucker. Fails if the server refuses. */
export function* lineUp(shift: Shift, plan: Plan, choices: Choices, query?: Query): Flow<LineupShift> {
  return yield* saveValues(...(yield* lineupValues(shift, plan, choices)), query);
}

/**
 * Deletes a new shift that could not be lined up. Otherwise it would stay on the plan without a trucker if the user gives up. Returns
 * whether it was deleted.
 */
export const dropNewShift = (shift: RecordOf<'job-schedule-shift'>): Run<boolean> =>
  tryDelete(shift, { failureMessage: 'The new shift is still on the plan, without a trucker.' });

/**
 * Returns the lineup shift of a planned shift, and the values to save in it. Load the shift's `lineupJobScheduleShift` first.
 * - If the trucker changes, the driver is removed, and the customer's default decides whether the shift is brokered.
 * - A shift without a trucker is not ready to dispatch, because the dispatch would fail.
 */
export function* lineupValues(
  shift: Shift,
  plan: Plan,
  { lineupId, ...choices }: Choices,
): Flow<[LineupShift, Choices]> {
  const linedUp = shift.lineupJobScheduleShift;
  const { truckerId = linedUp?.truckerId ?? null } = choices;
  const isOtherTrucker = !linedUp || linedUp.truckerId !== truckerId;

  const values = {
    ...(!linedUp && {
      jobScheduleShiftId: shift.id,
      trailerClassificationId: shift.trailerClassificationId,
      lineupId: lineupId ?? (yield* shift.use(LineupOfPlan).findOrJoinTask.perform(plan.id)),
    }),
    ...(isOtherTrucker && {
      truckerId,
      driverId: null,
      isExpectingTimeCard: plan.areShiftsExpectingTimeCards,
      isBrokered: choices.isBrokered ?? (yield* isBrokeredByDefault(shift, plan.customerId, truckerId)),
    }),
    ...choices,
    ...(!truckerId && (isOtherTrucker || choices.isReadyToDispatch) && { isReadyToDispatch: false }),
  };

  return [linedUp ?? createLineupShift(shift), values];
}

const createLineupShift = (shift: Shift): LineupShift =>
  shift.isA('job-schedule-shift')
    ? shift.use(Store).create('lineup-job-schedule-shift')
    : shift.use(Store).create('lineup-view-only.lineup-job-schedule-shift');
