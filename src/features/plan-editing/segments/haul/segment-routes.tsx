import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { DirectionsServiceProxy } from '@data/directions/directions-service-proxy';
import type { DrivingRoute } from '@data/directions/read-directions';
import { type MarkedSite, SiteMarker } from '@features/hauling/maps/site-marker';
import { formatMetersAsMiles, truckDrivingMinutes } from '@lib/units/distance';
import { compact } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { FormGrid } from '@ui/forms/form-section';
import { RadioGroup } from '@ui/inputs/radio-group';
import { Switch } from '@ui/inputs/switch';
import { MapLine } from '@ui/maps/map-line';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Segment } from '../segment-form';

/** The two ways, in the order in which a segment stores its routes. */
const DIRECTIONS = [
  { label: 'To the material site', color: '#2f55d4' },
  { label: 'From the material site', color: '#0f8a5f' },
];

const ALTERNATIVE_COLOR = '#7b8494';
const HOVER_COLOR = '#e08a00';

interface Props {
  job: MarkedSite;
  site: MarkedSite;
  value: Segment['selectedGoogleRoute'];
  onChange: (value: Segment['selectedGoogleRoute']) => void;
  /** If false, alternatives are hidden until the user asks for them. Otherwise, only once both directions have a route. */
  isShowingAllRoutes?: boolean;
}

/** Shows the routes between the job and the material site. The user picks one for each direction. */
export const SegmentRoutes = observer(function SegmentRoutes(props: Props) {
  const { job, site, value, onChange } = props;
  const directions = useService(DirectionsServiceProxy);
  const [hoveredRoute, setHoveredRoute] = useState<DrivingRoute>();
  const [showsAllByChoice, setIsShowingAllRoutes] = useState<boolean>();
  const isIncomplete = compact(value).length !== DIRECTIONS.length;
  const isShowingAllRoutes = showsAllByChoice ?? ((props.isShowingAllRoutes ?? true) && isIncomplete);

  const ends = compact([latLngOfSite(job), latLngOfSite(site)]);
  const {
    value: found,
    isLoading,
    retry,
  } = useComputedTask(JSON.stringify(ends), function* () {
    const [origin, destination] = ends;
    if (!origin || !destination) return [];

    return yield* all([
      directions.route({ origin, destination, alternatives: true }),
      directions.route({ origin: destination, destination: origin, alternatives: true }),
    ]);
  }).current;

  const ways = DIRECTIONS.map((direction, index) => {
    const routes = found?.[index]?.routes ?? [];
    const selected = routes.find(
      (route) => !!route.overviewPolyline && route.overviewPolyline === value?.[index]?.overview_polyline,
    );

    function pick({ overviewPolyline = '' }: DrivingRoute) {
      // The picked line is drawn again. The old line cannot report any more that the pointer has left it.
      setHoveredRoute(undefined);
      onChange(
        DIRECTIONS.map((_, each) =>
          each === index ? { overview_polyline: overviewPolyline } : (value?.[each] ?? null),
        ),
      );
    }

    return { ...direction, selected, pick, shown: isShowingAllRoutes || !selected ? routes : [selected] };
  });

  const points = ways.flatMap(({ shown }) => shown.flatMap((route) => route.path));

  return (
    <div className="flex flex-col gap-4">
      <MapView
        label="Routes"
        bounds={boundsOf([...ends, ...points])}
        className="h-64 overflow-hidden rounded-card border"
      >
        {ways.map(({ label, color, shown, selected, pick }) =>
          shown.map((route, index) => (
            <MapLine
              key={`${label} ${index}`}
              path={route.path}
              color={route === selected ? color : ALTERNATIVE_COLOR}
              opacity={route === selected ? 0.9 : 0.45}
              onClick={() => pick(route)}
              onHover={(isHovered) => setHoveredRoute(isHovered ? route : undefined)}
            />
          )),
        )}
        {hoveredRoute && <MapLine path={hoveredRoute.path} color={HOVER_COLOR} weight={7} />}
        <SiteMarker site={site} icon="material-site" />
        <SiteMarker site={job} icon="job-site" />
      </MapView>

      <FormGrid>
        {ways.map(({ label, shown, selected, pick }) => (
          <RadioGroup<DrivingRoute>
            key={label}
            label={label}
            hint={
              !isLoading &&
              shown.length === 0 && (
                <>
                  No route found.{' '}
                  <button type="button" className="link" onClick={retry}>
                    Try again
                  </button>
                </>
              )
            }
            options={shown.map((route, index) => ({ value: route, ...describe(route, index) }))}
            value={selected}
            onChange={pick}
            hovered={hoveredRoute}
            onHover={setHoveredRoute}
          />
        ))}
      </FormGrid>

      <Switch label="Show alternatives" value={isShowingAllRoutes} onChange={setIsShowingAllRoutes} />
    </div>
  );
});

function describe({ summary, legs: [leg] }: DrivingRoute, index: number) {
  return {
    label: summary || `Route ${index + 1}`,
    description: `${formatMetersAsMiles(leg?.meters ?? 0)} · ${truckDrivingMinutes(leg?.seconds ?? 0)} min by truck`,
  };
}
