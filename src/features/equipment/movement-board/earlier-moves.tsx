import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { addDays, startOfDay } from '@lib/dates/day';
import { countOf } from '@lib/text/pluralize';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { observer } from 'mobx-react-lite';
import { useBoard } from './board-context';

const DAYS = 14;

/** Names the moves of earlier days that have no trip. On a Monday, the board begins with Sunday and would not show Friday's. */
export const EarlierMoves = observer(function EarlierMoves() {
  const { brokerId, lists, screen } = useBoard();
  const queryAll = useService(QueryAll);
  const { timeZoneId } = useService(NavHierarchy);
  const { startOn } = screen.dateRange;

  const loading = useComputedTask({ brokerId, startOn, isChosen: !!screen.startOn }, function* (shown) {
    if (shown.isChosen) return [];

    return yield* queryAll.perform('equipment-movement-requirement', {
      filter: {
        broker: shown.brokerId,
        'origin-at-min-min': startOfDay(addDays(shown.startOn, -DAYS), timeZoneId).toISOString(),
        'origin-at-min-max': startOfDay(shown.startOn, timeZoneId).toISOString(),
      },
      include: 'stop-requirements',
    });
  });
  const waiting = (loading.value ?? []).filter(
    (move) => isListed(move) && !move.isPlaced && lists.hasChosenMachine([move.equipmentId]),
  );
  const [firstDay] = waiting.flatMap(({ originOn }) => originOn ?? []).toSorted();
  if (!firstDay) return null;

  return (
    <LeftOutNotice className="mb-3" onShow={() => (screen.startOn = firstDay)}>
      {countOf(waiting.length, 'earlier move')} still {waiting.length === 1 ? 'waits' : 'wait'} for a trip.
    </LeftOutNotice>
  );
});
