import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { type MachineMove, openMachineMoves } from '@features/plans/machine-moves/open-machine-moves';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { MovementLocations } from './movement-locations';

function tellOfFormerSite(moves: readonly MachineMove[]): string {
  const machines = joinPresent(
    moves.map(({ equipment }) => formatEquipmentLabel(equipment)),
    ', ',
  );
  return `Still planned for the former job site: ${machines}. Change the moves on the equipment board.`;
}

/** For a plan with another job site: its machines are brought there, and fetched from there. Those on a trip have its stops. */
export function* redirectMachineMoves(plan: Plan, jobSite: RecordOf<'job-site'>): Flow {
  const moves = yield* orIfFailed(openMachineMoves(plan, plan.id), []);
  const brokerId = moves[0]?.brokerId;
  if (!brokerId) return;

  const place = yield* orIfFailed(new MovementLocations(plan.app, brokerId).ofJobSite(jobSite), undefined);
  const waiting = place ? moves.filter(({ isPlaced }) => !isPlaced) : [];
  const others = moves.filter((move) => !waiting.includes(move));

  yield* trySave(
    waiting,
    (move) =>
      move.inboundRequirement?.jobProductionPlanId === plan.id ? { destination: place } : { origin: place },
    {
      failureMessage: tellOfFormerSite(waiting),
      failureType: 'warning',
    },
  );
  if (others.length > 0) plan.use(FlashMessages).warning(tellOfFormerSite(others), { sticky: true });
}
