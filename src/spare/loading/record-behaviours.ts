import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';
import type { Flow } from '@core/tasks/run';
import { ModelTask } from '@data/loading/model-task';
import { BaseModel } from '@data/records/base-model';

/**
 * Returns a filter with the ids of enclosing records. Name their routes: `{ customer: '~customers.show' }`. If `extraFilters` has the
 * same key, its value is returned.
 */
export function* resolveFiltersFromRouteModels(
  route: RouteMember,
  routeNames: Record<string, RouteName>,
  extraFilters: Record<string, string> = {},
): Flow<Record<string, string>> {
  const filters: Record<string, string> = {};

  for (const [key, name] of Object.entries(routeNames)) {
    const other = route.router.routeFor(name, route.node);
    if (!other || !route.node.chain.includes(other.node) || !(other.modelTask instanceof ModelTask)) continue;

    const record: unknown = yield* other.modelTask.wait();
    if (record instanceof BaseModel) filters[key] = record.id;
  }

  return { ...filters, ...extraFilters };
}
