import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { addDays, daysApart } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { movedDay } from '@records/plans/changes/days-offset';
import { loadAbsences } from './absences';
import { CrewClashes } from './crew-clashes';
import { queryRequirements } from './query-requirements';

type ChangeSet = RecordOf<'job-production-plan-change-set'>;
type CrewPlan = RecordOf<'crew-assignment-only.job-production-plan'>;

/** Loads the plans that a change set changes, with their crews. */
export function* loadCrewPlans(owner: Pick<Owner, 'use'>, { results }: ChangeSet): Flow<CrewPlan[]> {
  const ids = results.map((result) => String(result.job_production_plan_id));
  // An empty filter would load every crew.
  if (ids.length === 0) return [];

  const filter = { job_production_plan: ids.join(',') };
  yield* all([queryRequirements(owner, filter, 'labor'), queryRequirements(owner, filter, 'equipment')]);
  return yield* owner.use(QueryAll).byIds('crew-assignment-only.job-production-plan', ids);
}

/**
 * Finds people who would be booked twice, or be away, on the days to which a change set moves these plans: "Bob, Fri, Jun 6:
 * Also on Elm Court". The server does not check this when it moves a crew.
 */
export function* loadClashesAfterMove(
  owner: Pick<Owner, 'use'>,
  changeSet: ChangeSet,
  plans: readonly CrewPlan[],
): Flow<string[]> {
  const { customerId: customer, changeNewDaysOffset } = changeSet;
  const skips = {
    skipSaturdays: !!changeSet.changeNewOffsetSkipSaturdays,
    skipSundays: !!changeSet.changeNewOffsetSkipSundays,
  };

  const moves = plans.flatMap((plan) =>
    plan.startOn
      ? [{ plan, from: plan.startOn, to: movedDay(plan.startOn, changeNewDaysOffset ?? 0, skips) }]
      : [],
  );
  const newDays = moves.map(({ to }) => to).toSorted();
  const [startOn, endOn] = [newDays[0], newDays.at(-1)];
  if (!startOn || !endOn) return [];

  const onNewDays = {
    // Night work of the day before may run into the first of the new days.
    start_on_effective_min: addDays(startOn, -1),
    start_on_effective_max: endOn,
    customer,
    has_resource: true,
  };
  yield* all([
    queryRequirements(owner, onNewDays, 'labor'),
    queryRequirements(owner, onNewDays, 'equipment'),
  ]);
  const absences = yield* loadAbsences(owner, { startOn, endOn }, customer);

  const daysMoved = new Map(moves.map((move) => [move.plan, daysApart(move.from, move.to)]));
  const clashes = moves.flatMap(({ plan, to }) => {
    const places: AssignableRequirement[] = [...plan.laborRequirements, ...plan.equipmentRequirements];

    return places.flatMap((place) =>
      owner
        .use(CrewClashes)
        .of(place, absences, (each) => (each && daysMoved.get(each)) ?? 0)
        .map(
          (clash) =>
            `${joinPresent([place.resource?.nickname, formatDay(to, 'ddd, MMM D')], ', ')}: ${clash}`,
        ),
    );
  });
  return uniq(clashes);
}
