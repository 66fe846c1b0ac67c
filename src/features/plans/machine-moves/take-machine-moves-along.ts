import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { addClockSeconds } from '@lib/dates/time-of-day';
import { formatJobLabel } from '@lib/labels/job-labels';
import type { Maybe } from '@lib/values/presence';
import { type Placed, zoneOf } from '@records/zones/zone-of';
import { type NamedPlan, openMachineMoves } from './open-machine-moves';

/**
 * For a plan that was moved by that much on the clock: the server takes its machines along, but not the lowboy moves that were
 * planned for them. One that brings a machine on to another plan is that plan's.
 */
export function* takeMachineMovesAlong(plan: Placed & NamedPlan, clockSeconds: number): Flow {
  if (clockSeconds === 0) return;

  const moves = yield* openMachineMoves(plan);
  const later = (at: Maybe<Date>) => at && addClockSeconds(at, clockSeconds, zoneOf(plan));

  yield* trySave(
    moves.filter(({ inboundRequirement: need }) => !need || need.jobProductionPlanId === plan.id),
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
