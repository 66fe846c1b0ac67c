import { useService } from '@core/services/use-service';
import { isInRun } from '@core/tasks/run';
import { use, useState } from 'react';
import type { NavigationOptions } from './link-target';
import type { Route } from './route';
import { RouteContext } from './route-context';
import type { ParamName, RouteName } from './route-name';
import { Router } from './router';

/** Returns the route around this view. With a class, returns the nearest route of that class. */
export function useRoute(): Route;
export function useRoute<R extends Route>(Class: abstract new (...args: never[]) => R): R;
export function useRoute(Class?: abstract new (...args: never[]) => Route): Route {
  const route = use(RouteContext);
  if (!route) throw new Error('This view is rendered outside a route');
  return Class ? route.enclosing(Class) : route;
}

/** Returns an id from the address. The route around this view must always have it. */
export function useParam(name: ParamName): string {
  return useRoute().param(name);
}

/**
 * Returns a function that opens a route, as seen from this view. In a task, such as a save, it does nothing
 * if the user is already leaving.
 */
export function useNavigate(): (to: RouteName, options?: NavigationOptions & { replace?: boolean }) => void {
  const router = useService(Router);
  const route = use(RouteContext);
  // These ids stay the same as long as the view exists. Another record gets a new view.
  const [params] = useState(() => router.current?.params);

  return (to, options) => {
    if (!route || !isInRun() || router.isAt(route.node, params))
      router.navigate({ ...options, to }, route?.node);
  };
}
