import { canWork } from '@lib/hauling/who-can-work';
import { joinPresent } from '@lib/text/join';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card } from '@ui/cards/card';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import type { Offer } from '@ui/drag/drop';
import { DropTarget } from '@ui/drag/drop-target';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { useBoard } from '../board-context';
import type { Cargo } from '../drops';
import { noDriversFound, noneFound, noTrailersFound } from './none-found';
import { Availability, DriverFacts, ReleaseFacts, TrailerFacts } from './resource-facts';
import { findDrivers, findReleases, findTrailers } from './searches';

interface ListProps {
  search: string;
}

const Drivers = observer(function Drivers({ search }: ListProps) {
  const { fleet, drops } = useBoard();

  return (
    <LoadedItems from={fleet.drivers} items={findDrivers(fleet, search)} empty={noDriversFound(search)}>
      {(drivers) => (
        <ul aria-label="Drivers" className="divide-y">
          {drivers.map((driver) => (
            <ResourceCard
              key={driver.id}
              id={driver.id}
              cargo={{ kind: 'driver', label: driver.name ?? 'Unnamed driver', driver }}
              offer={(cargo) => drops.onDriver(driver, cargo)}
              isAway={!canWork(driver) || !!fleet.resourceUnavailabilityForDay('user', driver.id)}
              aside={<Availability kind="user" id={driver.id} />}
            >
              <DriverFacts driver={driver} />
            </ResourceCard>
          ))}
        </ul>
      )}
    </LoadedItems>
  );
});

const Trailers = observer(function Trailers({ search }: ListProps) {
  const { fleet, drops } = useBoard();

  return (
    <LoadedItems from={fleet.trailers} items={findTrailers(fleet, search)} empty={noTrailersFound(search)}>
      {(trailers) => (
        <ul aria-label="Trailers" className="divide-y">
          {trailers.map((trailer) => (
            <ResourceCard
              key={trailer.id}
              id={trailer.id}
              cargo={{ kind: 'trailer', label: `Trailer ${trailer.number ?? ''}`, trailer }}
              offer={(cargo) => drops.onTrailer(trailer, cargo)}
              isAway={!!fleet.resourceUnavailabilityForDay('trailer', trailer.id)}
              aside={<Availability kind="trailer" id={trailer.id} />}
            >
              <TrailerFacts trailer={trailer} />
            </ResourceCard>
          ))}
        </ul>
      )}
    </LoadedItems>
  );
});

const Releases = observer(function Releases({ search }: ListProps) {
  const { fleet } = useBoard();

  return (
    <LoadedItems from={fleet.releases} items={findReleases(fleet, search)} empty={noneFound('free releases')}>
      {(releases) => (
        <ul aria-label="Releases" className="divide-y">
          {releases.map((release) => (
            <ResourceCard
              key={release.id}
              id={release.id}
              cargo={{
                kind: 'release',
                label: joinPresent(['Release', release.token]),
                releaseId: release.id,
              }}
              offer={() => []}
            >
              <ReleaseFacts release={release} />
            </ResourceCard>
          ))}
        </ul>
      )}
    </LoadedItems>
  );
});

const PANELS = [
  { value: 'drivers', label: 'Drivers', placeholder: 'Name', Items: Drivers },
  { value: 'trailers', label: 'Trailers', placeholder: 'Number or parking address', Items: Trailers },
  { value: 'releases', label: 'Releases', placeholder: 'Token or number', Items: Releases },
] as const;

/** The trucker's drivers, trailers or free releases. It stays in view while the shifts scroll. */
export const SidePanel = observer(function SidePanel() {
  const { screen } = useBoard().props;
  const [search, setSearch] = useState('');
  const { value, label, placeholder, Items } =
    PANELS.find((each) => each.value === screen.perspective) ?? PANELS[0];

  return (
    <Card className="lg:sticky lg:top-[calc(var(--title-bar-height)+1rem)]">
      <div className="grid grid-cols-1 gap-2 p-3">
        <BtnGrp
          aria-label="Panel"
          size="sm"
          options={PANELS}
          selected={value}
          onSelect={(panel: string) => {
            screen.perspective = panel;
            setSearch('');
          }}
        />
        <SearchInput
          key={value}
          label={`Search ${label}`}
          placeholder={placeholder}
          debounce={500}
          value={search}
          onSearch={setSearch}
        />
      </div>
      <div className="lg:max-h-[calc(100dvh-14rem)] lg:overflow-y-auto">
        <Items search={search} />
      </div>
    </Card>
  );
});

interface CardProps {
  id: string;
  cargo: Cargo;
  offer: Offer<Cargo>;
  /** A driver or trailer that is away is not proposed for a shift, but the user can still assign it. */
  isAway?: boolean;
  aside?: ReactNode;
  children: ReactNode;
}

function ResourceCard({ id, cargo, offer, isAway, aside, children }: CardProps) {
  const { drag } = useBoard();

  return (
    <DropTarget as="li" drag={drag} offer={offer} showsWhenReady={!isAway}>
      <Draggable
        drag={drag}
        dragId={`${cargo.kind}-${id}`}
        cargo={() => cargo}
        className="flex min-h-11 items-center gap-1.5 py-1.5 pr-3 pl-2 hover:bg-hover"
      >
        <DragHandle label={cargo.label} />
        <div className="min-w-0 flex-1">
          <p className="truncate font-medium">{cargo.label}</p>
          <div className="text-xs text-ink-muted">{children}</div>
        </div>
        {aside}
      </Draggable>
    </DropTarget>
  );
}
