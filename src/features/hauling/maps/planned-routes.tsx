import { decode } from '@googlemaps/polyline-codec';
import { directionColor } from '@lib/colors/status-colors';
import { directionLabel } from '@lib/labels/value-labels';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { MapArrow } from '@ui/maps/map-arrow';
import { MapLine } from '@ui/maps/map-line';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';

interface RoutedSegment {
  selectedGoogleRoute?: Maybe<readonly Maybe<{ overview_polyline: string }>[]>;
}

type PlannedRoute = ReturnType<typeof uniqueRoutes>[number];

/**
 * Returns each road once, because segments often share one. A segment's first route leads to the site, and the second one back.
 */
export function uniqueRoutes(segments: readonly RoutedSegment[]) {
  const routes = segments.flatMap(({ selectedGoogleRoute }) =>
    (selectedGoogleRoute ?? []).flatMap((route, index) =>
      route?.overview_polyline ? [{ ...route, source: directionLabel(index) }] : [],
    ),
  );

  return uniqBy(routes, 'overview_polyline');
}

/** Shows the routes that the planner chose for a plan's trucks. The way there and the way back have different colours. */
export const PlannedRoutes = observer(function PlannedRoutes({
  segments,
}: {
  segments: readonly RoutedSegment[];
}) {
  return uniqueRoutes(segments).map((route) => <Road key={route.overview_polyline} {...route} />);
});

function Road({ overview_polyline: line, source }: PlannedRoute) {
  const path = useMemo(() => decode(line).map(([lat, lng]) => ({ lat, lng })), [line]);

  return (
    <>
      <MapLine path={path} color={directionColor(source)} weight={3} />
      <MapArrow path={path} title={source === 'from' ? 'From the material site' : 'To the material site'} />
    </>
  );
}
