import { addMinutes } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { isPresent, type Maybe } from '@lib/values/presence';

const MOST_SHIFTS = 5;

interface TimedPlan {
  startAt: Maybe<Date>;
  estimatedEndAt: Maybe<Date>;
  plannedEndAt: Maybe<Date>;
}

interface ReceivingPlan extends TimedPlan {
  averageCycleTime: Maybe<number>;
  plannedCycleTime: Maybe<number>;
}

interface MovableShift {
  jobProductionPlan: Maybe<TimedPlan>;
  hasLessThanFiveHoursOfWork: boolean;
  travelMinutesToReceivingPlan: Maybe<number>;
  movementCost: Maybe<number>;
}

const endOf = (plan: Maybe<TimedPlan>) => plan?.estimatedEndAt ?? plan?.plannedEndAt;

/**
 * Returns the trucks that are cheapest to move, the cheapest first, and those of unknown cost last. A full star means that the two plans do
 * not overlap. Half a star means that the truck could join the plan while it is under way.
 */
export function bestMovableShifts<Shift extends MovableShift>(
  receiving: Maybe<ReceivingPlan>,
  candidates: readonly Shift[],
): { fullStarShifts: Shift[]; halfStarShifts: Shift[] } {
  if (!receiving) return { fullStarShifts: [], halfStarShifts: [] };

  const [start, end] = [receiving.startAt, endOf(receiving)];
  const cycle = Math.trunc(receiving.averageCycleTime ?? (receiving.plannedCycleTime ?? 0) / 2);
  const isWithin = (at: Date) => !!start && !!end && start < at && at < end;
  const isBefore = (first: Maybe<Date>, second: Maybe<Date>) => !!first && !!second && first < second;

  const fullStars: Shift[] = [];
  const halfStars: Shift[] = [];

  for (const shift of candidates.filter((each) => each.hasLessThanFiveHoursOfWork)) {
    const own = shift.jobProductionPlan;
    const ownEnd = endOf(own);
    const reach = (shift.travelMinutesToReceivingPlan ?? 0) + cycle;

    if (isBefore(ownEnd, start) || isBefore(end, own?.startAt)) fullStars.push(shift);
    else if (
      (ownEnd && isWithin(addMinutes(ownEnd, reach))) ||
      (own?.startAt && isWithin(addMinutes(own.startAt, -reach)))
    )
      halfStars.push(shift);
  }

  const cheapest = (shifts: readonly Shift[]) =>
    sortBy(
      shifts,
      (shift) => (isPresent(shift.movementCost) ? 0 : 1),
      (shift) => shift.movementCost,
    ).slice(0, MOST_SHIFTS);

  return { fullStarShifts: cheapest(fullStars), halfStarShifts: cheapest(halfStars) };
}
