import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { DropTarget } from '@ui/drag/drop-target';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { ModeBar } from '@ui/page/mode-bar';
import { observer } from 'mobx-react-lite';
import { titleOf } from './board';
import { useBoard } from './board-context';

/** The trips that will be dispatched together. The user can drag another trip here. */
export const SelectionBar = observer(function SelectionBar() {
  const board = useBoard();
  const { drag, drops, openDialog, deselect } = board;

  // Leaves out trips that were deleted after the user selected them.
  const trips = board.selectedTrips.filter((trip) => !trip.isDestroyed);
  const isWanted = trips.length > 0 || drag.cargo?.kind === 'trip';
  if (!isWanted) return null;

  return (
    <ModeBar label="Selected trips" onDone={() => deselect(board.selectedTrips)}>
      <DropTarget
        drag={drag}
        offer={(cargo) => drops.onSelection(cargo)}
        showsWhenReady
        aria-label="Selection"
        className="relative rounded-control px-2 py-1 font-medium"
      >
        {trips.length > 0 ? (
          <PopoverPanel
            aria-label="Selected trips"
            className="w-80 p-0"
            trigger={<Btn variant="ghost">{countOf(trips.length, 'trip')} selected</Btn>}
          >
            <SelectedTrips trips={trips} />
          </PopoverPanel>
        ) : (
          'Drop a trip here to select it'
        )}
      </DropTarget>
      <Btn
        variant="primary"
        isDisabled={trips.length === 0}
        onClick={() => openDialog({ kind: 'dispatch', trips })}
      >
        Dispatch…
      </Btn>
    </ModeBar>
  );
});

const SelectedTrips = observer(function SelectedTrips({ trips }: { trips: readonly Trip[] }) {
  const { deselect } = useBoard();

  return (
    <List aria-label="Selected trips" size="sm">
      {trips.map((trip) => (
        <ListItem
          key={trip.id}
          title={titleOf(trip)}
          subtitle={formatDay(trip.effectiveTripStartOn, 'ddd, MMM D')}
          actions={
            <Btn
              size="sm"
              variant="ghost"
              icon="times"
              aria-label={`Deselect ${titleOf(trip)}`}
              onClick={() => deselect([trip])}
            />
          }
        />
      ))}
    </List>
  );
});
