import { maxAtLeastZero, sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface Quantity {
  quantity: Maybe<number>;
  isOvertimeHour: boolean;
}

interface Shift {
  hoursAfterWhichOvertimeApplies: Maybe<number>;
  timeCards: readonly { serviceTypeUnitOfMeasureQuantities: readonly Quantity[] }[];
}

export interface Overtime {
  /** Hours beyond the longest of the shifts' thresholds. Negative while the day is shorter; 0 without a threshold. */
  total: number;
  /** What the cards claim as overtime. */
  allocated: number;
}

/** A threshold of 0 means that overtime does not apply. */
export function overtimeOf(shifts: readonly Shift[], totalHours: number): Overtime {
  const threshold = maxAtLeastZero(shifts.map((shift) => shift.hoursAfterWhichOvertimeApplies));
  const claimed = shifts
    .flatMap(({ timeCards }) => timeCards)
    .flatMap((card) => card.serviceTypeUnitOfMeasureQuantities)
    .filter(({ isOvertimeHour }) => isOvertimeHour);

  return { total: threshold ? totalHours - threshold : 0, allocated: sumBy(claimed, 'quantity') };
}
