/*
 * Assigns the open lineup shifts of a scenario to its truckers in one pass, without going back on
 * a choice. Each trucker becomes a `Fleet` whose list of shifts grows during the pass, and the
 * limits, the minimums and the ranking all read that list, so the order of the shifts affects the
 * result. The outcome is written to the solution row, and the lineup shifts themselves stay as
 * they are.
 */
import type { Row } from '@demo/database/row';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { isObject } from '@lib/values/objects';

const MATERIALS = 'job-schedule-shift.job-production-plan.job-production-plan-material-types.material-type';

/** A scenario's trucker, and the lineup shifts that it has been given so far. */
interface Fleet {
  limits: Row;
  shifts: Row[];
}

const truckerOf = ({ limits }: Fleet) => limits.one('trucker');
/**
 * An invented but repeatable distance, from 10 to 34 for whole ids: trucker 4 gets 10 + 28 % 25 =
 * 13, and trucker 5 gets 20.
 */
const minutesAway = (fleet: Fleet) => 10 + ((Number(truckerOf(fleet)?.id) * 7) % 25);
/**
 * A limit that is not a number counts as no limit.
 */
const isBelow = (count: number, most: unknown) => typeof most !== 'number' || count < most;

function canTake(fleet: Fleet, shift: Row): boolean {
  const { limits, shifts } = fleet;
  // Looks at the constraints that apply to the new shift and counts the shifts already held to
  // which each applies. With a maximum of 2 and two such shifts held, 2 < 2 fails and the shift is
  // refused. If no constraint applies, `every` on the empty list gives true.
  const meetsConstraints = (
    key: string,
    appliesTo: (constraint: Record<string, unknown>, shift: Row) => boolean,
  ) =>
    [limits.get(key)]
      .flat()
      .filter(isObject)
      .filter((constraint) => appliesTo(constraint, shift))
      .every((constraint) =>
        isBelow(
          shifts.filter((each) => appliesTo(constraint, each)).length,
          constraint.maximum_assignment_count,
        ),
      );

  // Subtracting 1 makes the limit on minutes inclusive: 20 minutes against a limit of 20 passes as
  // 19 < 20.
  return (
    isBelow(shifts.length, limits.get('maximum-assignment-count')) &&
    isBelow(minutesAway(fleet) - 1, limits.get('maximum-minutes-to-start-site')) &&
    meetsConstraints('material-type-constraints', ({ material_type_base_qualified_name: name }, each) =>
      each.many(MATERIALS).some((material) => material.text('base-qualified-name') === name),
    ) &&
    meetsConstraints(
      'trailer-classification-constraints',
      ({ trailer_classification_id: id }, each) => each.one('trailer-classification')?.id === String(id),
    )
  );
}

/** Greedy: each open shift goes to a trucker that is short of its minimum, else to the nearest that is not too busy. */
export function solve(solution: Row): void {
  const generator = solution.one('lineup-scenario.generator');
  const fleets = solution
    .many('lineup-scenario.lineup-scenario-truckers')
    .map((limits): Fleet => ({ limits, shifts: [] }));
  // With a minimum of 2, a trucker with one shift is short. The skip flag turns this off for the
  // ranking and also for the final check.
  const isShort = ({ limits, shifts }: Fleet) =>
    !generator?.flag('skip-minimum-assignment-count') &&
    shifts.length < limits.number('minimum-assignment-count');
  const keptTruckerOf = (shift: Row) =>
    generator?.flag('include-trucker-assignments-as-constraints') ? shift.one('trucker') : undefined;

  const open = solution
    .many('lineup-scenario.lineup-scenario-lineups.lineup.lineup-job-schedule-shifts')
    .filter((shift) => !shift.one('lineup-dispatch-shift') && !shift.flag('exclude-from-lineup-scenarios'))
    .filter(
      (shift) => shift.one('job-schedule-shift') && !shift.one('job-schedule-shift')?.get('cancelled-at'),
    );

  // Shifts that must keep their trucker go first, before the free shifts can use up that trucker's
  // limits.
  const assignments = sortBy(open, (shift) => (keptTruckerOf(shift) ? 0 : 1)).flatMap((shift) => {
    const kept = keptTruckerOf(shift);
    // Each shift already held adds 3 to the distance. Trucker 4 with three shifts scores 13 + 9 =
    // 22 and loses to trucker 5 with none, who scores 20.
    const [fleet] = sortBy(
      fleets.filter((each) => (!kept || truckerOf(each) === kept) && canTake(each, shift)),
      (each) => (isShort(each) ? 0 : 1),
      (each) => minutesAway(each) + 3 * each.shifts.length,
    );
    // A shift that nobody can take adds no assignment, which makes the two lengths below differ.
    if (!fleet) return [];

    fleet.shifts.push(shift);
    return {
      lineup_job_schedule_shift_id: Number(shift.id),
      trucker_id: Number(truckerOf(fleet)?.id),
      cost: minutesAway(fleet),
    };
  });

  const isFeasible = assignments.length === open.length && !fleets.some(isShort);

  // The result is all or nothing. One unassigned shift or one trucker below its minimum empties
  // the assignments and reports every count as 0, even though the fleets still hold shifts.
  solution.set({
    status: isFeasible ? 'optimal' : 'infeasible',
    'solved-at': solution.db.calendar.now,
    cost: isFeasible ? sumBy(assignments, 'cost') : null,
    assignments: isFeasible ? assignments : [],
    'trucker-assignments-summary': fleets.map((fleet) => ({
      trucker_id: Number(truckerOf(fleet)?.id),
      trucker_company_name: truckerOf(fleet)?.text('company-name'),
      assignment_count: isFeasible ? fleet.shifts.length : 0,
    })),
  });
}
