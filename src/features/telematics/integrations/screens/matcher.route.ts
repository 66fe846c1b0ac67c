import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { fleetTruckerFilter, roleFilter, truckerFilter } from '../matcher-filters';
import { type MappingType, MATCHERS } from '../matchers';
import { loadOwnResources } from '../own-resources';

function routeOf(type: MappingType) {
  const { kinds } = MATCHERS[type];

  class MatcherScreen extends filteredScreen({
    truckerId: type === 'digital-fleet-truck' ? fleetTruckerFilter : truckerFilter,
    ...(type === 'keep-truckin-user' && { role: roleFilter }),
  }) {
    @queryParam({ replace: true }) accessor sortByIsMatched = false;
  }

  class MatcherRoute extends Route {
    override screen = this.screenState(MatcherScreen);

    /**
     * Loads all of the provider's records, and filters them later. Otherwise a resource whose match is filtered out would seem to
     * have none.
     */
    override modelTask = modelTask(this, function* () {
      const broker = this.param('branch_id');
      const include = ['trucker', ...kinds].join(',');

      const [mappings, lists] = yield* all([
        this.use(QueryAll).perform(type, { filter: { broker }, include }),
        all(kinds.map((kind) => spawn(this, () => loadOwnResources(this, kind, broker)))),
      ]);

      return { mappings, resources: lists.flat() };
    });
  }

  return MatcherRoute;
}

/**
 * The route class of each provider. Make each class only once, or its page loses its query parameters when the view loads again.
 */
export const MATCHER_ROUTES = {
  'digital-fleet-truck': routeOf('digital-fleet-truck'),
  'geotab-vehicle': routeOf('geotab-vehicle'),
  'gps-insight-vehicle': routeOf('gps-insight-vehicle'),
  'keep-truckin-user': routeOf('keep-truckin-user'),
  'keep-truckin-vehicle': routeOf('keep-truckin-vehicle'),
  'verizon-reveal-vehicle': routeOf('verizon-reveal-vehicle'),
};
