import type { App } from '@core/services/app';
import { useApp } from '@core/services/use-service';
import { useEffect, useLayoutEffect, useReducer, useState } from 'react';
import { LiveProps } from './live-props';
import type { ViewState } from './view-state';

type ViewStateClass<State, Props> = new (app: App, props: Props) => State;

/** Returns the component's own instance of a `ViewState` class. The component must be an `observer`. */
export function useViewState<State extends ViewState>(
  StateClass: ViewStateClass<State, Record<string, never>>,
): State;
export function useViewState<State extends ViewState, Props extends object>(
  StateClass: ViewStateClass<State, Props>,
  props: NoInfer<Props>,
): State;
export function useViewState<State extends ViewState>(
  StateClass: ViewStateClass<State, never>,
  props: object = {},
): State {
  const app = useApp();
  const create = () => new Mounting(app, StateClass, props);

  const [mounting, setMounting] = useState(create);
  const [, renderAgain] = useReducer((count: number) => count + 1, 0);

  // React has shown the view again after hiding it. Its old state was destroyed.
  if (mounting.state.isDestroyed) setMounting(create());

  mounting.props.receive(props);

  useLayoutEffect(() => {
    mounting.props.publish();

    // An observer starts to listen after its first paint. It would miss a load that has just started, so render again.
    if (mounting.state.isDestroyed || mounting.mountOnce()) renderAgain();
  });

  useEffect(() => mounting.hold(), [mounting]);

  return mounting.state;
}

class Mounting<State extends ViewState> {
  readonly props: LiveProps<object>;
  readonly state: State;

  private readonly beginLoads: () => void;
  private isMounted = false;
  private isHeld = false;

  constructor(app: App, StateClass: ViewStateClass<State, never>, props: object) {
    this.props = new LiveProps(props);
    this.state = new StateClass(app, this.props.view as never);
    this.beginLoads = this.state.putOffStarts();
  }

  /** Runs `setUp` once. Returns whether there was one, because it may have changed what the view shows. */
  mountOnce(): boolean {
    if (this.isMounted) return false;

    this.isMounted = true;
    this.beginLoads();
    this.state.setUp?.();

    return this.state.setUp !== undefined;
  }

  /** React's strict mode unmounts and mounts a view again at once. The state must survive that. */
  hold(): () => void {
    this.isHeld = true;

    return () => {
      this.isHeld = false;

      queueMicrotask(() => {
        if (!this.isHeld) this.state.destroy();
      });
    };
  }
}
