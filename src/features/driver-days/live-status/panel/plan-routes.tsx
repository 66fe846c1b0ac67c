import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { decode } from '@googlemaps/polyline-codec';
import { directionColor } from '@lib/colors/status-colors';
import { directionLabel } from '@lib/labels/value-labels';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { MapLine } from '@ui/maps/map-line';
import { observer } from 'mobx-react-lite';

interface RoutedSegment {
  selectedGoogleRoute?: Maybe<readonly Maybe<{ overview_polyline: string }>[]>;
}

/**
 * Returns each road once, because segments often share one. A segment's first route leads to the site, and the second one back.
 */
export function uniqueRoutes(segments: readonly RoutedSegment[]) {
  const routes = segments.flatMap(({ selectedGoogleRoute }) =>
    (selectedGoogleRoute ?? []).flatMap((route, index) =>
      route ? [{ ...route, source: directionLabel(index) }] : [],
    ),
  );

  return uniqBy(routes, 'overview_polyline');
}

/** Shows the routes that the planner chose for a plan's trucks. The way there and the way back have different colours. */
export const PlanRoutes = observer(function PlanRoutes({ planId }: { planId: string }) {
  const queryAll = useService(QueryAll);

  const { value: routes } = useComputedTask(planId, function* (plan) {
    const segments = yield* queryAll.perform('job-production-plan-segment', {
      filter: { 'job-production-plan': plan },
    });

    return uniqueRoutes(segments).map(({ source, overview_polyline: line }) => ({
      source,
      path: decode(line).map(([lat, lng]) => ({ lat, lng })),
    }));
  });

  return routes?.map(({ source, path }, index) => (
    <MapLine key={`${source ?? ''} ${index}`} path={path} color={directionColor(source)} weight={3} />
  ));
});
