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

/** Whether a shift has nothing left to haul, or its time card is there. An expectation of 0 is no expectation. */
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

/** Any event of a shift tells that its driver is there, also the start of work that a foreman has recorded. */
export function isCheckedIn(shift: { serviceEvents: readonly { isNew?: boolean }[] }): boolean {
  return shift.serviceEvents.some(({ isNew }) => !isNew);
}
