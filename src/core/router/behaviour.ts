import type { Route } from './route';
import type { Transition } from './transition';

/**
 * A reusable part of a route: a title, a guard, a roll-back on leaving. Its hooks are those of
 * `Route`, and run before the route's own in the order of `behaviours`.
 */
export interface Behaviour<R = Route> {
  beforeModel?(route: R, transition: Transition): unknown;
  activate?(route: R, transition: Transition): void;
  setup?(route: R, transition: Transition): void;
  deactivate?(route: R, transition: Transition): void;
  willTransition?(route: R, transition: Transition): void;
}

export type HookName = keyof Behaviour;
