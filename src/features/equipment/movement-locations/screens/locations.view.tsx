import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { useQueryAll } from '@data/loading/use-query-all';
import { MovementTabs } from '@features/equipment/dispatching/movement-tabs';
import { NewLocationDialog } from '@features/plan-crew/movements/new-location-dialog';
import { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { latLngOf } from '@platform/maps/geometry';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadedList } from '@ui/lists/loaded-list';
import { MapMarker } from '@ui/maps/map-marker';
import { MapPin } from '@ui/maps/map-pin';
import { MapView } from '@ui/maps/map-view';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { LocationItem } from '../location-item';

type Location = RecordOf<'equipment-movement-requirement-location'>;

const ZOOM = 9;

export const MovementLocationsView = observer(function MovementLocationsView() {
  const brokerId = useParam('branch_id');
  const queryAll = useService(QueryAll);
  const locations = useMemo(() => new MovementLocations(queryAll.app, brokerId), [queryAll, brokerId]);
  const [searchText, setSearchText] = useState('');
  const [selected, setSelected] = useState<Location | null>(null);
  const [isAdding, setAdding] = useState(false);

  const loading = useQueryAll('equipment-movement-requirement-location', {
    filter: { broker: brokerId },
    include: 'stops,stops.trip.job-production-plan',
    sort: 'name',
  });
  // A new location is held at once. The server may not name the branch of the others.
  const all = loading.value
    ? sortBy(uniq([...loading.value, ...locations.held]).filter(isListed), 'name')
    : [];
  const shown = all.filter(({ name }) => containsText(name ?? '', searchText.trim()));
  const center = latLngOf(selected ?? all[0] ?? {}) ?? undefined;

  /** Selects a location. A second click clears it, even if it hits another location at the same place. */
  const select = (location: Location) =>
    setSelected(location.coordinates.join() === selected?.coordinates.join() ? null : location);

  return (
    <PageLayout
      title="Locations"
      subtitle="Where machines are picked up and dropped"
      icon="map-marker"
      width="full"
      tabs={<MovementTabs />}
      toolbar={<SearchInput value={searchText} onSearch={setSearchText} placeholder="Search locations" />}
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setAdding(true)}>
          New Location
        </Btn>
      }
    >
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card className="overflow-hidden lg:sticky lg:top-title-bar lg:order-1">
          <MapView
            label="Locations"
            center={center}
            zoom={ZOOM}
            className="h-64 lg:h-[calc(100dvh-var(--title-bar-height)-2rem)]"
          >
            {shown.map((location) => (
              <LocationMarker
                key={location.id}
                location={location}
                isSelected={location === selected}
                onSelect={select}
              />
            ))}
          </MapView>
        </Card>

        <LoadedList
          aria-label="Locations"
          from={loading}
          items={shown}
          empty={{
            icon: 'map-marker',
            title: searchText ? 'No location has that name' : 'No locations yet',
            description: 'Name the places where your machines are picked up and dropped.',
          }}
        >
          {(location) => (
            <LocationItem
              location={location}
              isSelected={location === selected}
              onSelect={select}
              afterDestroy={() => setSelected(null)}
            />
          )}
        </LoadedList>
      </div>

      {isAdding && (
        <NewLocationDialog
          initial={{}}
          center={selected ?? all[0]}
          locations={locations}
          afterSave={setSelected}
          onClose={() => setAdding(false)}
        />
      )}
    </PageLayout>
  );
});

interface MarkerProps {
  location: Location;
  isSelected: boolean;
  onSelect: (location: Location) => void;
}

const LocationMarker = observer(function LocationMarker({ location, isSelected, onSelect }: MarkerProps) {
  const position = latLngOf(location);
  if (!position) return null;

  return (
    <MapMarker
      position={position}
      title={location.name ?? 'Location'}
      zIndex={isSelected ? 1 : 0}
      onClick={() => onSelect(location)}
    >
      <MapPin className={isSelected ? 'text-danger' : undefined} />
    </MapMarker>
  );
});
