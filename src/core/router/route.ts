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

  /** Starts on every entry. The screen opens without waiting for it. */
  modelTask: RouteTask | undefined;

  /** Set it to show a failure, with a retry, in place of the screen. Cleared when the hooks run again. */
  @tracked accessor failure: unknown;

  /** Holds the transition by returning a promise or a run, redirects with `transitionTo`, or calls `transition.abort()`. */
  beforeModel?(transition: Transition): unknown;

  model(): void {
    this.modelTask?.cancelAll();
    this.modelTask?.start(this.params);
  }

  /** When the screen opens. Not again when only an id changes. */
  activate?(transition: Transition): void;

  /** After `activate`, and again whenever the model hooks have run anew. */
  setup?(transition: Transition): void;

  /** When the user leaves, child before parent. Also after a redirect away before the screen was shown. */
  deactivate?(transition: Transition): void;

  /** Before the path changes, child before parent. It may abort. */
  willTransition?(transition: Transition): void;

  protected screenState<S extends Screen>(Class: ScreenClass<S>): S {
    return this.router.slotOf(this.node).screenOf(Class);
  }
}
