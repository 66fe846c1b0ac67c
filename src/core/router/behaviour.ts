import type { Route } from './route';
import type { Transition } from './transition';

/**
 * A part that several routes can use, such as a title, a guard, or a roll-back on leaving. It has the same hooks as `Route`. They
 * run before the route's own, in the order of `behaviours`.
 */
export interface Behaviour<R = Route> {
  beforeModel?(route: R, transition: Transition): unknown;
  activate?(route: R, transition: Transition): void;
  setup?(route: R, transition: Transition): void;
  deactivate?(route: R, transition: Transition): void;
  willTransition?(route: R, transition: Transition): void;
}

export type HookName = keyof Behaviour;
