import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { MachineMove } from './open-machine-moves';

const STILL_ORDERED = 'A lowboy is still ordered as before. Call its driver, and change the trip:';
const STILL_PLANNED = 'These moves are still planned. Delete them, or a lowboy may come for nothing:';

const INCLUDE =
  'equipment,stop-requirements.stop.stop-completion,stop-requirements.stop.trip.job-production-plan';

/** Call after a move has got another time, place or machine. A lowboy that was dispatched for it does not follow. */
export function* tellOfOrderedLowboy(move: MachineMove): Flow {
  if (move.idsOf('stopRequirements').length === 0) return;

  yield* orIfFailed(loadMoves(move, [move.id]), []);

  // If the new time has passed, the user has noted when the lowboy came.
  if (move.orderedLowboy && move.isAhead) warnOf(STILL_ORDERED, move);
}

/**
 * Call after a plan's positions for machines were deleted, with the moves that were to bring and to fetch the machines. The moves stay,
 * and no longer name the plan. So the equipment board cannot call them outdated. This runs in the background.
 */
export function tellOfLeftMoves(owner: BaseModel, moveIds: readonly string[]): void {
  const tellTask = task(owner.use(Store), function* (): Flow {
    const moves = yield* orIfFailed(loadMoves(owner, moveIds), []);
    // A machine that was brought already still has to be fetched.
    const broughtIds = moves.filter((move) => !move.isAhead).map(({ equipmentId }) => equipmentId);

    for (const move of moves)
      if (!broughtIds.includes(move.equipmentId))
        warnOf(move.orderedLowboy ? STILL_ORDERED : STILL_PLANNED, move);
  });

  if (moveIds.length > 0) tellTask.start();
}

function loadMoves(owner: BaseModel, ids: readonly string[]) {
  return owner.use(QueryAll).byIds('equipment-movement-requirement', ids, { include: INCLUDE });
}

function warnOf(heading: string, move: MachineMove): void {
  const day = formatDay(move.orderedLowboy?.startOn ?? move.originOn, 'ddd, MMM D');

  move.use(FlashMessages).warnOfEach(heading, joinPresent([formatEquipmentLabel(move.equipment), day], ', '));
}
