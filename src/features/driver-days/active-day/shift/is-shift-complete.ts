import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface HauledShift {
  jobScheduleShift: Maybe<{
    expectedMaterialTransactionCount: Maybe<number>;
    expectedMaterialTransactionTons: Maybe<number>;
  }>;
  jobProductionPlan: Maybe<{ status: Maybe<string> }>;
  submittedOrApprovedTimeCards: boolean;
}

/** Whether there is nothing left to haul. An expectation of 0 is no expectation. */
export function isShiftComplete(
  shift: HauledShift,
  tickets: readonly { status: Maybe<string>; tons: number }[],
): boolean {
  const count = shift.jobScheduleShift?.expectedMaterialTransactionCount ?? 0;
  const tons = shift.jobScheduleShift?.expectedMaterialTransactionTons ?? 0;

  return (
    (count > 0 && tickets.filter(({ status }) => status !== 'editing').length >= count) ||
    (tons > 0 && sumBy(tickets, 'tons') >= tons) ||
    shift.submittedOrApprovedTimeCards ||
    shift.jobProductionPlan?.status === 'complete'
  );
}
