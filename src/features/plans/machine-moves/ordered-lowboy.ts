import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { MachineMove } from './open-machine-moves';

const STILL_ORDERED = 'A lowboy is still ordered as before. Call its driver, and change the trip:';

/** Call after a move has got another time, place or machine. A lowboy that was dispatched for it does not follow. */
export function* tellOfOrderedLowboy(move: MachineMove): Flow {
  if (move.idsOf('stopRequirements').length === 0) return;

  const include =
    'equipment,stop-requirements.stop.stop-completion,stop-requirements.stop.trip.job-production-plan';
  yield* orIfFailed(move.use(QueryAll).byIds('equipment-movement-requirement', [move.id], { include }), []);

  const lowboy = move.orderedLowboy;
  // If the new time has passed, the user has noted when the lowboy came.
  if (!lowboy || !move.isAhead) return;

  const day = formatDay(lowboy.startOn, 'ddd, MMM D');
  move
    .use(FlashMessages)
    .warnOfEach(STILL_ORDERED, joinPresent([formatEquipmentLabel(move.equipment), day], ', '));
}
