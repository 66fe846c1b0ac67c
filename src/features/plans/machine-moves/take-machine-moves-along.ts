import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import { addClockSeconds } from '@lib/dates/time-of-day';
import { formatJobLabel } from '@lib/labels/job-labels';
import type { Maybe } from '@lib/values/presence';
import type { TimeKind } from '@records/plans/changes/job-production-plan-schedule-change';
import { type Placed, zoneOf } from '@records/zones/zone-of';
import { openMachineMoves } from './open-machine-moves';

type MovedPlan = Placed &
  Pick<Owner, 'use'> & {
    readonly id: string;
    readonly jobName: Maybe<string>;
    readonly jobNumber: Maybe<string>;
  };

interface Change {
  readonly offsetSeconds: Maybe<number>;
  readonly timeKind?: Maybe<TimeKind>;
  readonly skipUpdateCrewRequirements?: Maybe<boolean>;
}

/** For a plan that was moved in time: the server takes its machines along, but not the lowboy moves that were planned for them. */
export function* takeMachineMovesAlong(plan: MovedPlan, change: Change): Flow {
  const { offsetSeconds, timeKind, skipUpdateCrewRequirements } = change;
  if (!offsetSeconds || timeKind === 'material_site' || skipUpdateCrewRequirements) return;

  const moves = yield* orIfFailed(openMachineMoves(plan, plan.id), []);
  const later = (at: Maybe<Date>) => at && addClockSeconds(at, offsetSeconds, zoneOf(plan));

  yield* trySave(
    moves,
    ({ originAtMin, destinationAtMax }) => ({
      originAtMin: later(originAtMin),
      destinationAtMax: later(destinationAtMax),
    }),
    {
      failureMessage: `The equipment moves for ${formatJobLabel(plan)} stay at their former time.`,
      failureType: 'warning',
    },
  );
}
