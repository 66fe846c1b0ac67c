import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { EquipmentLatestScheduledMovementFetcher } from '@records/equipment-movements/equipment-latest-scheduled-movement-fetcher';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { MapLink } from '@ui/navigation/map-link';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { Button } from 'react-aria-components';
import { useBoard } from '../board-context';

type Piece = RecordOf<'equipment-for-selection'>;
type Movement = RecordOf<'equipment-movement-requirement'>;

const STOP = 'stop-requirements.stop';
const INCLUDES = [
  'origin',
  'broker',
  'equipment',
  'destination',
  'inbound-requirement',
  'inbound-requirement.job-production-plan',
  'stop-requirements',
  'stop-requirements.requirement',
  STOP,
  `${STOP}.stop-completion`,
];

/** A machine with its last move. It unfolds to show all moves of the board's days. */
export const FleetItem = observer(function FleetItem({ piece }: { piece: Piece }) {
  const fetcher = useService(EquipmentLatestScheduledMovementFetcher);
  const store = useService(Store);
  const [isOpen, setOpen] = useState(false);

  // Requests the last move. All rows together send one request.
  useEffect(() => fetcher.addEquipmentIdsToFetchLatestScheduledMovement([piece.id]), [fetcher, piece.id]);

  const [latest] = sortByDescending(
    store.peekAll('equipment-movement-requirement').filter(({ equipmentId }) => equipmentId === piece.id),
    'destinationAtMax',
  );

  return (
    <li className="border-t px-3 py-2 text-xs wrap-anywhere">
      <Button
        aria-expanded={isOpen}
        className="w-full cursor-pointer text-left text-[0.8125rem] font-medium focus-inset hover:underline"
        onPress={() => setOpen(!isOpen)}
      >
        {formatEquipmentLabel(piece)}
      </Button>
      {isOpen ? <Moves piece={piece} /> : latest && <MoveLine movement={latest} />}
    </li>
  );
});

const Moves = observer(function Moves({ piece }: { piece: Piece }) {
  const { screen } = useBoard();

  const moves = useQueryAll('equipment-movement-requirement', {
    filter: { equipment: piece.id },
    include: INCLUDES,
  });
  const { startOn, endOn } = screen.dateRange;
  const shown = (moves.value ?? []).filter(({ originOn: day }) => !!day && day >= startOn && day <= endOn);

  return (
    <Loaded from={moves}>
      {() =>
        shown.length === 0 ? (
          <p className="text-ink-muted">No moves on these days</p>
        ) : (
          sortByDescending(shown, 'destinationAtMax').map((movement) => (
            <MoveLine key={movement.id} movement={movement} />
          ))
        )
      }
    </Loaded>
  );
});

const MoveLine = observer(function MoveLine({ movement }: { movement: Movement }) {
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const { destination, completedAt, destinationAtMax } = movement;
  const time = formatWhen(completedAt ?? destinationAtMax, { timeZone });

  return (
    <p className="text-ink-muted">
      {'To '}
      <MapLink latitude={destination?.latitude} longitude={destination?.longitude}>
        {destination?.name ?? 'no place'}
      </MapLink>
      {completedAt ? `, moved ${time}` : `, due ${time}`}
    </p>
  );
});
