import type { RecordOf } from '@core/store/record-types';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import type { Assignment } from '@features/equipment/dispatching/trip-tenders';

/** A driver with a trailer and a trucker. The same driver with another trailer is a second entry. */
export interface DriverEntry {
  key: string;
  driver: RecordOf<'user'>;
  trailer: RecordOf<'trailer'> | null;
  trucker: RecordOf<'trucker'> | null;
  assignment: Assignment;
}

export function entryOf({ driver, trailer, trucker }: Trip): DriverEntry | undefined {
  if (!driver) return undefined;

  return {
    key: [driver.id, trailer?.id, trucker?.id].join('-'),
    driver,
    trailer,
    trucker,
    assignment: { driverId: driver.id, trailerId: trailer?.id, truckerId: trucker?.id },
  };
}
