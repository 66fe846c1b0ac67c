import { observer } from 'mobx-react-lite';
import { use, type ComponentType, type ReactNode } from 'react';
import type { Route, RouteClass } from './route';
import { RouteContext } from './route-context';

export interface RouteViewProps<R extends Route> {
  route: R;
  screen: R['screen'];
  modelTask: R['modelTask'];
  /** What a `model` hook of the route's own came to. */
  model: Awaited<ReturnType<R['model']>>;
}

/** The view of a route: an observer that is handed the route and its parts. Attaching it attaches the route too. */
export function routeView<R extends Route>(
  Class: RouteClass<R>,
  render: (props: RouteViewProps<R>) => ReactNode,
): ComponentType {
  const View = observer(function RouteView() {
    const route = use(RouteContext) as R;
    const model = route.currentModel as RouteViewProps<R>['model'];
    return render({ route, screen: route.screen, modelTask: route.modelTask, model });
  });

  return Object.assign(View, { routeClass: Class });
}

export function routeClassOf(view: unknown): RouteClass | undefined {
  return typeof view === 'object' && view !== null && 'routeClass' in view
    ? (view.routeClass as RouteClass)
    : undefined;
}
