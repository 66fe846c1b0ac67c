import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { isBefore } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { addClockSeconds } from '@lib/dates/time-of-day';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { type Placed, zoneOf } from '@records/zones/zone-of';
import { type MachineMove, type NamedPlan, openMachineMoves } from './open-machine-moves';

export const STILL_ORDERED =
  "A lowboy is still ordered for the former time. Call its driver, and change the start of the trip's own plan:";

/**
 * Call after a plan has moved by this many seconds. The server moves the plan's machines, but not the lowboys that bring them.
 * If a lowboy takes a machine on to another plan, that move belongs to the other plan, and stays.
 */
export function* takeMachineMovesAlong(plan: Placed & NamedPlan, clockSeconds: number): Flow {
  if (clockSeconds === 0) return;

  const moves = (yield* openMachineMoves(plan)).filter(
    ({ inboundRequirement: need }) => !need || need.jobProductionPlanId === plan.id,
  );
  const moved = (at: Maybe<Date>) => at && addClockSeconds(at, clockSeconds, zoneOf(plan));

  yield* trySave(
    moves,
    ({ originAtMin, destinationAtMax }) => ({
      originAtMin: moved(originAtMin),
      destinationAtMax: moved(destinationAtMax),
    }),
    {
      failureMessage: `The equipment moves for ${formatJobLabel(plan)} stay at their former time.`,
      failureType: 'warning',
    },
  );

  const daysOfLowboys = uniq(compact(moves.map((move) => dayOfLowboyLeftBehind(move, clockSeconds < 0))));
  if (daysOfLowboys.length === 0) return;

  const days = daysOfLowboys.map((day) => formatDay(day, 'ddd, MMM D')).join(', ');
  plan.use(FlashMessages).warnOfEach(STILL_ORDERED, `${formatJobLabel(plan)}: ${days}`);
}

/**
 * Returns the day of a trip that was dispatched already, if it no longer suits the move. Its driver would come on another day, too
 * late for a plan that now starts earlier, or too early to fetch a machine from one that now ends later.
 */
function dayOfLowboyLeftBehind(move: MachineMove, isEarlier: boolean): Maybe<Day> {
  const { originAtMin, destinationAtMax, inboundRequirement, orderedLowboy } = move;
  const { startOn, startAt } = orderedLowboy ?? {};
  const [from, until] = [originAtMin, destinationAtMax].map((at) => at && dayOf(at, zoneOf(move)));
  if (!startOn) return undefined;

  const isOtherDay = (from && startOn < from) || (until && startOn > until);
  // A machine that is brought too early, or fetched too late, does no harm.
  const isOtherTime = inboundRequirement
    ? isEarlier && isBefore(originAtMin, startAt)
    : !isEarlier && isBefore(startAt, originAtMin);
  return isOtherDay || isOtherTime ? startOn : undefined;
}
