import type { Route } from '@core/router/route';
import type { Router } from '@core/router/router';
import { observable } from 'mobx';

/** A value that routes set while they are active. When the user leaves a child route, its parent's value applies again. */
export class RouteSettings<Value> {
  readonly #values = observable.map<Route | undefined, Value>([], { deep: false });

  constructor(private readonly router: Router) {}

  get deepest(): Value | undefined {
    return this.router.activeSlots
      .map((slot) => this.of(slot.route))
      .findLast((value) => value !== undefined);
  }

  of(route: Route | undefined): Value | undefined {
    return this.#values.get(route);
  }

  set(route: Route, value: Value): void {
    this.#values.set(route, value);
  }
}
