import { observer } from 'mobx-react-lite';
import { use, type ComponentType, type ReactNode } from 'react';
import type { Route, RouteClass } from './route';
import { RouteContext } from './route-context';

export interface RouteViewProps<R extends Route> {
  route: R;
  screen: R['screen'];
  modelTask: R['modelTask'];
}

/** Makes the view of a route: an observer that receives the route and its parts. Mounting the view also mounts its route. */
export function routeView<R extends Route>(
  Class: RouteClass<R>,
  render: (props: RouteViewProps<R>) => ReactNode,
): ComponentType {
  const View = observer(function RouteView() {
    const route = use(RouteContext) as R;
    return render({ route, screen: route.screen, modelTask: route.modelTask });
  });

  return Object.assign(View, { routeClass: Class });
}

export function routeClassOf(view: unknown): RouteClass | undefined {
  return typeof view === 'object' && view !== null && 'routeClass' in view
    ? (view.routeClass as RouteClass)
    : undefined;
}
