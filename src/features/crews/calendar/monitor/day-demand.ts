import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { periodsOnDay } from '@records/crews/unavailability-days';

interface CountedRequirement {
  readonly isAssigned: boolean;
  readonly isAssignedToRentedResource: boolean;
}

interface CountedResource {
  readonly isRented: boolean;
}

const SPARE = 2;

export interface DayDemand {
  day: Day;
  requested: number;
  assigned: number;
  available: number;
  isOverRequested: boolean;
  /** The company's own people or machines would not do, even if some of the requirements are filled by rented ones. */
  isOverRequestedFromNonRented: boolean;
  isAlmostCapacity: boolean;
  hasUnavailabilities: boolean;
}

type Period = Parameters<typeof periodsOnDay>[0][number];

/** Sets what a day's plans ask for against what there is. Each absence takes one away, also a second of the same person. */
export function demandOnDay(
  day: Day,
  timeZoneId: Zone,
  requirements: readonly CountedRequirement[],
  resources: readonly CountedResource[],
  absences: readonly Period[],
): DayDemand {
  const requested = requirements.length;
  const away = periodsOnDay(absences, day, timeZoneId).length;
  const available = resources.length - away;
  const ownCount = resources.filter(({ isRented }) => !isRented).length;
  const rentedOut = requirements.filter((each) => each.isAssigned && each.isAssignedToRentedResource).length;
  const isOverRequested = requested > available;

  return {
    day,
    requested,
    assigned: requirements.filter(({ isAssigned }) => isAssigned).length,
    available,
    isOverRequested,
    isOverRequestedFromNonRented: ownCount > 0 ? requested - rentedOut > ownCount : isOverRequested,
    isAlmostCapacity: requested > ownCount - SPARE,
    hasUnavailabilities: away > 0,
  };
}

/** Returns true if a planner should look at the row. The user can hide the others. */
export function isException(demand: DayDemand): boolean {
  return demand.isOverRequested || demand.hasUnavailabilities || demand.isOverRequestedFromNonRented;
}
