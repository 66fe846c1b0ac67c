import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from './behaviour';
import { RouteMember } from './route-member';
import type { Params } from './route-name';
import type { Router } from './router';
import type { Screen, ScreenClass } from './screen';
import type { Transition } from './transition';
import type { RouteNode } from './tree/route-node';

export type RouteClass<R extends Route = Route> = new (router: Router, node: RouteNode) => R;

export interface RouteTask {
  start(params: Params): void;
  cancelAll(): void;
  readonly isRunning?: boolean;
}

/**
 * Loads a screen's data, and runs code when the user enters or leaves the screen. Each route name has one instance, for the
 * life of the application. Leaving the route cancels its tasks.
 *
 * `beforeModel` and `model` run from parent to child. They begin at the first route whose ids, or query parameters with
 * `refreshModel`, have changed.
 */
export class Route extends RouteMember {
  behaviours: readonly Behaviour[] = [];

  /** `override screen = this.screenState(JobSitesScreen)` */
  screen: Screen | undefined;

  /** Starts each time the user enters the route. The screen opens without waiting for it. */
  modelTask: RouteTask | undefined;

  /** Set this to show a failure with a retry in place of the screen. It is cleared when the hooks run again. */
  @tracked accessor failure: unknown;

  /**
   * Runs before `model`. It can return a promise or a run to wait for, redirect with
   * `transitionTo`, or call `transition.abort()`.
   */
  beforeModel?(transition: Transition): unknown;

  model(): void {
    this.modelTask?.cancelAll();
    this.modelTask?.start(this.params);
  }

  /** Runs when the screen opens, but not when only an id changes. */
  activate?(transition: Transition): void;

  /** Runs after `activate`, and each time the model hooks have run again. */
  setup?(transition: Transition): void;

  /** Runs when the user leaves, for a child before its parent. It also runs if a redirect leaves before the screen was shown. */
  deactivate?(transition: Transition): void;

  /** Runs before the address changes, for a child before its parent. It may abort the transition. */
  willTransition?(transition: Transition): void;

  protected screenState<S extends Screen>(Class: ScreenClass<S>): S {
    return this.router.slotOf(this.node).screenOf(Class);
  }
}
