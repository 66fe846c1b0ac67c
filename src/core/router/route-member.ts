import { Owner } from '@core/services/owner';
import { isInRun } from '@core/tasks/run';
import type { NavigationOptions } from './link-target';
import type { Route } from './route';
import type { FullRouteName, ParamName, Params, RouteName } from './route-name';
import type { Router } from './router';
import type { Screen, ScreenClass } from './screen';
import type { RouteNode } from './tree/route-node';

/** The base of routes and screens. The search for a `~` name begins at its place in the route tree. */
export class RouteMember extends Owner {
  constructor(
    readonly router: Router,
    readonly node: RouteNode,
  ) {
    super(router.app);
  }

  get routeName(): FullRouteName {
    return this.node.name;
  }

  /** Whether this route itself is the current one. False for a layout around the current route. */
  get isRouteActive(): boolean {
    return this.router.current?.node === this.node;
  }

  /** False once the user is leaving this route. A request that fails late must not navigate them back. */
  get isWanted(): boolean {
    return this.router.isAt(this.node);
  }

  /** The ids in this route's address, as of the last time it was entered. */
  get params(): Params {
    return this.router.slotOf(this.node).params;
  }

  /** Returns an id that this route's address always contains. */
  param(name: ParamName): string {
    const value = this.params[name];
    if (value === undefined) throw new Error(`The route ${this.node.name} has no ${name}`);
    return value;
  }

  /** Returns the nearest surrounding route of a class. So a route need not know where it is mounted. */
  enclosing<R extends Route>(Class: abstract new (...args: never[]) => R): R {
    const routes = this.node.chain.map((node) => this.router.slotOf(node).route);
    const route = routes.findLast((candidate): candidate is R => candidate instanceof Class);
    if (!route) throw new Error(`No ${Class.name} encloses the route ${this.node.name}`);
    return route;
  }

  /** Returns another route's screen state. If the user has not visited that route yet, this creates the state. */
  screenFor<S extends Screen>(name: RouteName, Class: ScreenClass<S>): S {
    return this.router.screenFor(name, Class, this.node);
  }

  /**
   * Opens another route. In a hook, this redirects. In a task, such as a save, it does nothing if the user is already
   * leaving.
   */
  transitionTo(to: RouteName, options?: NavigationOptions): void {
    if (!isInRun() || this.isWanted) this.router.navigate({ ...options, to }, this.node);
  }

  /**
   * Opens another route, so that Back skips this screen. Use it to refuse a screen, or to leave a deleted record. It does nothing
   * if the user is already leaving, for example during a slow delete.
   */
  replaceWith(to: RouteName, options?: NavigationOptions): void {
    if (this.isWanted) this.router.navigate({ ...options, to, replace: true }, this.node);
  }
}
