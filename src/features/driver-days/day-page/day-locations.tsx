import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DriverMovementChart } from '@features/driver-movement/chart/driver-movement-chart';
import { DriverDayMovement } from '@features/driver-movement/tracks/driver-day-movement';
import { DriverMovementFetcher } from '@features/driver-movement/tracks/driver-movement-fetcher';
import { MovementMap } from '@features/driver-movement/tracks/movement-map';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { TimeMarker } from '@features/hauling/maps/time-marker';
import { SiteEventBadge } from '@features/shifts/site-events/site-event-row';
import { SiteEventsFetcher } from '@features/shifts/site-events/site-events-fetcher';
import { sortByDate } from '@lib/dates/compare-dates';
import { latLngOf } from '@platform/maps/geometry';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card, CardBody } from '@ui/cards/card';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DayViewProps } from './day-view-props';
import { parkingSitesOf } from './parking-sites';

const VIEWS = [
  { value: 'map', label: 'Map' },
  { value: 'chart', label: 'Chart' },
] as const;

/** The truck's route over the day, and the events at its sites. The latest event is selected until the user selects another. */
export const DayLocations = observer(function DayLocations({ driverDay, screen }: DayViewProps) {
  const formatDateTime = useFormatDateTime();
  const siteEventsFetcher = useService(SiteEventsFetcher);
  const movementFetcher = useService(DriverMovementFetcher);
  const [pickedId, setPickedId] = useState<string | null>(null);
  const { tenderJobScheduleShifts: shifts } = driverDay;
  const timeZoneId = zoneOf(driverDay);
  const view = screen.selectedLocationsView === 'chart' ? 'chart' : 'map';

  const events = useComputedTask(driverDay.id, (id) =>
    siteEventsFetcher.fetchTask.perform({ 'driver-day': id }),
  );
  const movement = useComputedTask(driverDay.id, () =>
    DriverDayMovement.load(
      movementFetcher,
      driverDay.driverId,
      shifts.map(({ id }) => id),
      shifts.map(({ jobProductionPlan }) => jobProductionPlan?.id),
    ),
  );

  const sorted = sortByDate(events.value ?? [], 'eventAt');
  const picked = sorted.find(({ id }) => id === pickedId) ?? sorted.at(-1);
  const at = picked && latLngOf({ latitude: picked.eventLatitude, longitude: picked.eventLongitude });
  const timeOf = (time: Date | null | undefined) => formatDateTime(time, 'LT', { timeZone: timeZoneId });

  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[3fr_2fr]">
      <Card title="Movement" shouldAnimate={false}>
        <CardViewSwitch
          aria-label="Movement as"
          options={VIEWS}
          selected={view}
          onSelect={(name) => (screen.selectedLocationsView = name)}
        />
        <Loaded from={movement}>
          {(loaded) => {
            if (!loaded.minEventAt) return <EmptyState isCompact title="No positions have been recorded" />;
            if (view === 'chart')
              return (
                <CardBody>
                  <DriverMovementChart movement={loaded} timeZoneId={timeZoneId} isReadOnly />
                </CardBody>
              );

            return (
              <MovementMap movement={loaded} className="h-96">
                {parkingSitesOf(driverDay.trips).map((site) => (
                  <SiteMarker key={site.id} site={site} icon="trailer" />
                ))}
                {at && <TimeMarker position={at} time={timeOf(picked?.eventAt)} tone="orange" />}
              </MovementMap>
            );
          }}
        </Loaded>
      </Card>
      <Card title="Site Events" shouldAnimate={false}>
        <LoadedList
          aria-label="Site events"
          from={events}
          items={sorted}
          empty={{ isCompact: true, title: 'Nothing was recorded at the sites' }}
        >
          {(event) => (
            <ListItem
              title={event.eventSite?.name ?? 'Unknown site'}
              subtitle={timeOf(event.eventAt)}
              aside={<SiteEventBadge type={event.eventType} />}
              tone={event === picked ? 'blue' : undefined}
              onClick={() => setPickedId(event.id)}
            />
          )}
        </LoadedList>
      </Card>
    </div>
  );
});
