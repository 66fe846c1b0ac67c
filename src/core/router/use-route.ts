import { useService } from '@core/services/use-service';
import { isInRun } from '@core/tasks/run';
import { use, useState } from 'react';
import type { NavigationOptions } from './link-target';
import type { Route } from './route';
import { RouteContext } from './route-context';
import type { ParamName, RouteName } from './route-name';
import { Router } from './router';

/** The route around this view; given a class, the nearest one of that class. */
export function useRoute(): Route;
export function useRoute<R extends Route>(Class: abstract new (...args: never[]) => R): R;
export function useRoute(Class?: abstract new (...args: never[]) => Route): Route {
  const route = use(RouteContext);
  if (!route) throw new Error('This view is rendered outside a route');
  return Class ? route.enclosing(Class) : route;
}

/** An id of the address that the route around this view is certain to have. */
export function useParam(name: ParamName): string {
  return useRoute().param(name);
}

/** Navigates from the route around the view. A press always leads on; what follows a save does not once the user is leaving. */
export function useNavigate(): (to: RouteName, options?: NavigationOptions & { replace?: boolean }) => void {
  const router = useService(Router);
  const route = use(RouteContext);
  // Another record gets a fresh view, so these ids are the view's for as long as it lives.
  const [params] = useState(() => router.current?.params);

  return (to, options) => {
    if (!route || !isInRun() || router.isAt(route.node, params))
      router.navigate({ ...options, to }, route?.node);
  };
}
