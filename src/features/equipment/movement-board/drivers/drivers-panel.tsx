import { countOf } from '@lib/text/pluralize';
import { DropTarget } from '@ui/drag/drop-target';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { DriverEntry } from './driver-entry';

/** Lists the drivers of these days. The user can drop a trip or a move on a driver, to assign it. */
export const DriversPanel = observer(function DriversPanel() {
  const { drivers } = useBoard();

  return (
    <section aria-label="Drivers" className="rounded-card border bg-surface p-3">
      <h2 className="mb-2 text-sm font-medium">Drivers</h2>
      {drivers.length === 0 ? (
        <p className="text-xs text-ink-muted">Whoever has a trip on these days is listed here.</p>
      ) : (
        <ul className="grid grid-cols-1 gap-1.5 sm:max-lg:grid-cols-3">
          {drivers.map((entry) => (
            <DriverItem key={entry.key} entry={entry} />
          ))}
        </ul>
      )}
    </section>
  );
});

const DriverItem = observer(function DriverItem({ entry }: { entry: DriverEntry }) {
  const board = useBoard();
  const count = board.lists.allTrips.filter((trip) => board.entryFor(trip)?.key === entry.key).length;

  return (
    <li className="min-w-0">
      <DropTarget
        drag={board.drag}
        offer={(cargo) => board.drops.onDriver(cargo, entry)}
        showsWhenReady
        aria-label={entry.driver.name ?? undefined}
        className="relative rounded-control border px-2.5 py-2 text-xs wrap-anywhere"
      >
        <p className="flex justify-between gap-2 text-[0.8125rem] font-medium">
          {entry.driver.name}
          <span className="shrink-0 font-normal text-ink-muted tabular-nums">{countOf(count, 'trip')}</span>
        </p>
        <p className="text-ink-muted">
          <Facts
            of={[entry.trailer?.number && `Trailer ${entry.trailer.number}`, entry.trucker?.companyName]}
          />
        </p>
      </DropTarget>
    </li>
  );
});
