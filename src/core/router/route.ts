import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from './behaviour';
import { RouteMember } from './route-member';
import type { Params } from './route-name';
import type { Router } from './router';
import type { Screen, ScreenClass } from './screen';
import type { Transition } from './transition';
import type { RouteNode } from './tree/route-node';

export type RouteClass<R extends Route = Route> = new (router: Router, node: RouteNode) => R;

/** What the router needs of the task that loads a screen's data. */
export interface RouteTask {
  start(params: Params): void;
  cancelAll(): void;
  readonly isRunning?: boolean;
}

/**
 * What happens on the way to a screen and away from it. One instance serves one name for the life
 * of the application; its tasks are cancelled whenever it is left.
 *
 * `beforeModel` and `model` run parent to child, from the first route whose ids or refreshing query parameters
 * changed. They run again after a redirect.
 */
export class Route extends RouteMember {
  behaviours: readonly Behaviour[] = [];

  /** `override screen = this.screenState(JobSitesScreen)` */
  screen: Screen | undefined;

  /** Started on every entry, and not waited for. */
  modelTask: RouteTask | undefined;

  /** Set it to show a failure, with a retry, in place of the screen. Cleared when the hooks run again. */
  @tracked accessor failure: unknown;

  /** Holds the transition by returning a promise or a run, redirects with `transitionTo`, or calls `transition.abort()`. */
  beforeModel?(transition: Transition): unknown;

  model(): void {
    this.modelTask?.cancelAll();
    this.modelTask?.start(this.params);
  }

  /** On becoming part of what is shown. A changed id does not repeat it. */
  activate?(transition: Transition): void;

  /** After `activate`, and again whenever the model hooks have run anew. */
  setup?(transition: Transition): void;

  /** On being left, deepest first; also when a redirect or an abort passed it by before it was shown. */
  deactivate?(transition: Transition): void;

  /** Before the path changes, on every active route from the deepest up. It may abort. */
  willTransition?(transition: Transition): void;

  protected screenState<S extends Screen>(Class: ScreenClass<S>): S {
    return this.router.slotOf(this.node).screenOf(Class);
  }
}
