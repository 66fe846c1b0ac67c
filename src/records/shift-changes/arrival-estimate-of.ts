import { isBefore, pickByDate } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';

interface Shift<Estimate> {
  sellerOperationsContactAssignedAt: Maybe<Date>;
  expectedTimeOfArrivals: readonly Estimate[];
}

/** Returns when the shift's driver expects to arrive. The estimate of a driver who has been replaced since does not count. */
export function arrivalEstimateOf<Estimate extends { createdAt: Maybe<Date> }>({
  sellerOperationsContactAssignedAt: assignedAt,
  expectedTimeOfArrivals,
}: Shift<Estimate>): Estimate | undefined {
  const newest = pickByDate(expectedTimeOfArrivals, ({ createdAt }) => createdAt, 'latest');
  return isBefore(newest?.createdAt, assignedAt) ? undefined : newest;
}
