import { isBefore, pickByDate } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import { earliestCheckInAt } from '../shifts/check-in-window';

interface Shift<Estimate> {
  startAt: Maybe<Date>;
  sellerOperationsContactAssignedAt: Maybe<Date>;
  expectedTimeOfArrivals: readonly Estimate[];
}

/**
 * Returns when the shift's driver expects to arrive. An estimate no longer counts once another driver has the shift, or once the shift
 * was put off to another day.
 */
export function arrivalEstimateOf<Estimate extends Record<'createdAt' | 'expectedAt', Maybe<Date>>>({
  startAt,
  sellerOperationsContactAssignedAt: assignedAt,
  expectedTimeOfArrivals,
}: Shift<Estimate>): Estimate | undefined {
  const newest = pickByDate(expectedTimeOfArrivals, ({ createdAt }) => createdAt, 'latest');
  const isOfFormerDay = isBefore(newest?.expectedAt, startAt && earliestCheckInAt(startAt));

  return isOfFormerDay || isBefore(newest?.createdAt, assignedAt) ? undefined : newest;
}
