import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plans/editor/plan-editor';
import { type MachineMove, openMachineMoves } from '@features/plans/machine-moves/open-machine-moves';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { warnAboutPlan } from '@records/plans/warn-about-plan';
import { isAtSite, MovementLocations } from './movement-locations';

type JobSite = RecordOf<'job-site'>;

function tellOfFormerSite(moves: readonly MachineMove[]): string {
  const machines = joinPresent(
    moves.map(({ equipment }) => formatEquipmentLabel(equipment)),
    ', ',
  );
  return `Still planned as for the former job site: ${machines}. Check the moves on the equipment board.`;
}

/**
 * Call after a plan has got another job site. Its machines will be brought to the new site and fetched from there. Two kinds of
 * movements stay, and the user reads which: those that are on a trip already, and those to a spot away from the former site.
 */
export function* redirectMachineMoves(plan: Plan, former: Maybe<JobSite>, jobSite: JobSite): Flow {
  const moves = yield* openMachineMoves(plan);
  const brokerId = moves[0]?.brokerId;
  if (!brokerId) return;

  const place = yield* orIfFailed(new MovementLocations(plan.app, brokerId).ofJobSite(jobSite), undefined);
  const endAtPlan = ({ inboundRequirement: need }: MachineMove) =>
    need?.jobProductionPlanId === plan.id ? 'destination' : 'origin';
  const waiting = place
    ? moves.filter((move) => !move.isPlaced && isAtSite(move[endAtPlan(move)], former))
    : [];
  const others = moves.filter((move) => !waiting.includes(move));

  yield* trySave(
    waiting,
    (move) => (endAtPlan(move) === 'destination' ? { destination: place } : { origin: place }),
    {
      failureMessage: tellOfFormerSite(waiting),
      failureType: 'warning',
    },
  );
  if (others.length > 0) warnAboutPlan(plan, tellOfFormerSite(others));
}
