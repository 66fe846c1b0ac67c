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
  /** How many of the assigned requirements a rented machine fills. */
  assignedToRented: number;
  available: number;
  isOverRequested: boolean;
  /** True if the company's own people or machines are too few, even if rented ones fill some of the requirements. */
  isOverRequestedFromNonRented: boolean;
  isAlmostCapacity: boolean;
  hasUnavailabilities: boolean;
}

type Period = Parameters<typeof periodsOnDay>[0][number];

/** Compares what a day's plans need with what is available. Each absence counts as one person or machine less. */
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
  const filledByRented = requirements.filter(
    (each) => each.isAssigned && each.isAssignedToRentedResource,
  ).length;
  const isOverRequested = requested > available;

  return {
    day,
    requested,
    assigned: requirements.filter(({ isAssigned }) => isAssigned).length,
    assignedToRented: filledByRented,
    available,
    isOverRequested,
    isOverRequestedFromNonRented: ownCount > 0 ? requested - filledByRented > ownCount : isOverRequested,
    isAlmostCapacity: requested > ownCount - SPARE,
    hasUnavailabilities: away > 0,
  };
}

/** Returns true if a planner should look at the row. The user can hide all other rows. */
export function isException(demand: DayDemand): boolean {
  return demand.isOverRequested || demand.hasUnavailabilities || demand.isOverRequestedFromNonRented;
}
