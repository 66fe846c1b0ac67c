import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface AnsweredTender {
  status: Maybe<string>;
  truckerId: Maybe<string>;
  seller: Maybe<{ companyName: Maybe<string> }>;
  tenderJobScheduleShifts: readonly unknown[];
}

const percentage = (part: number, whole: number) => (whole === 0 ? 0 : (part / whole) * 100);
const shiftCount = (tenders: readonly AnsweredTender[]) =>
  sumBy(tenders, (tender) => tender.tenderJobScheduleShifts.length);

/**
 * Percentages run from 0 to 100. A cancelled tender counts as accepted, because the branch cancelled it after the trucker had
 * accepted.
 */
export function acceptanceOf(tenders: readonly AnsweredTender[]) {
  const having = (status: string) => tenders.filter((tender) => tender.status === status);
  const [accepted, cancelled] = [having('accepted'), having('cancelled')];

  return {
    totalOffered: tenders.length,
    totalAccepted: accepted.length,
    totalRejected: having('rejected').length,
    totalCancelled: cancelled.length,
    totalShifts: shiftCount(tenders),
    totalAcceptedShifts: shiftCount(accepted),
    totalCancelledShifts: shiftCount(cancelled),
    acceptancePercentage: percentage(accepted.length + cancelled.length, tenders.length),
    cancelledPercentage: percentage(cancelled.length, tenders.length),
    acceptancePercentageByShifts: percentage(shiftCount([...accepted, ...cancelled]), shiftCount(tenders)),
  };
}

export type Acceptance = ReturnType<typeof acceptanceOf>;

export function acceptanceByTrucker<Tender extends AnsweredTender>(all: readonly Tender[]) {
  const rows = [...groupToMap(all, ({ truckerId }) => truckerId ?? '')].map(([truckerId, tenders]) => ({
    truckerId,
    truckerCompanyName: tenders[0].seller?.companyName,
    tenders,
    ...acceptanceOf(tenders),
  }));

  return sortBy(rows, ({ truckerId }) => Number(truckerId));
}
