import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import type { AddressedSite } from '@platform/maps/geometry';
import { warnAboutPlan } from '@records/plans/warn-about-plan';
import { isAtSite, MovementLocations } from './movement-locations';
import { type MachineMove, openMachineMoves } from './open-machine-moves';

function formerPlaceNotice(moves: readonly MachineMove[]): string {
  const machines = joinPresent(
    moves.map(({ equipment }) => formatEquipmentLabel(equipment)),
    ', ',
  );
  return `Still planned as for the former place of the job: ${machines}. Check the moves on the equipment board.`;
}

/**
 * Call after a plan has got another job site, or after its job site was moved on the map. Its machines will be brought to the new
 * place and fetched from there. Two kinds of movements stay, and the user reads which: those that are on a trip already, and those
 * to a spot away from the former site. If only the pin was moved, such a spot is still right, and the user reads nothing of it.
 */
export function* redirectMachineMoves(
  plan: RecordOf<'job-production-plan'>,
  former: Maybe<AddressedSite & { readonly id: string }>,
  jobSite: RecordOf<'job-site'>,
): Flow {
  const moves = yield* openMachineMoves(plan);
  const brokerId = moves[0]?.brokerId;
  if (!brokerId) return;

  const place = yield* orIfFailed(new MovementLocations(plan.app, brokerId).ofJobSite(jobSite), undefined);
  const endAtPlan = ({ inboundRequirement: need }: MachineMove) =>
    need?.jobProductionPlanId === plan.id ? 'destination' : 'origin';
  const isAtFormer = (move: MachineMove) => isAtSite(move[endAtPlan(move)], former);
  const waiting = place ? moves.filter((move) => !move.isPlaced && isAtFormer(move)) : [];
  const others = moves.filter(
    (move) => !waiting.includes(move) && (former?.id !== jobSite.id || isAtFormer(move)),
  );

  yield* trySave(
    waiting,
    (move) => (endAtPlan(move) === 'destination' ? { destination: place } : { origin: place }),
    {
      failureMessage: formerPlaceNotice(waiting),
      failureType: 'warning',
    },
  );
  if (others.length > 0) warnAboutPlan(plan, formerPlaceNotice(others));
}
