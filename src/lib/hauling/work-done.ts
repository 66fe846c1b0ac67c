import { sumBy } from '../numbers/statistics';
import type { Maybe } from '../values/presence';
import { countedLoads, type CountableTicket } from './tickets';

interface WorkedShift {
  timeCards: readonly { isNew?: boolean }[];
  jobScheduleShift: Maybe<{
    expectedMaterialTransactionCount?: Maybe<number>;
    expectedMaterialTransactionTons?: Maybe<number>;
  }>;
  jobProductionPlan?: Maybe<{ status?: Maybe<string> }>;
}

/** Whether a shift has hauled everything that was expected, or has a time card. An expectation of 0 means that there is none. */
export function isWorkDone(
  shift: WorkedShift,
  tickets: readonly (CountableTicket & { tons?: number })[],
): boolean {
  const count = shift.jobScheduleShift?.expectedMaterialTransactionCount ?? 0;
  const tons = shift.jobScheduleShift?.expectedMaterialTransactionTons ?? 0;
  const loads = countedLoads(tickets);

  return (
    (count > 0 && loads.filter(({ status }) => status !== 'editing').length >= count) ||
    (tons > 0 && sumBy(loads, 'tons') >= tons) ||
    shift.timeCards.some(({ isNew }) => !isNew) ||
    shift.jobProductionPlan?.status === 'complete'
  );
}

/** Whether the driver has arrived. Any event of the shift proves that, also a start that the foreman has recorded. */
export function isCheckedIn(shift: { serviceEvents: readonly { isNew?: boolean }[] }): boolean {
  return shift.serviceEvents.some(({ isNew }) => !isNew);
}
