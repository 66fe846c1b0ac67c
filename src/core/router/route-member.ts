import { Owner } from '@core/services/owner';
import type { NavigationOptions } from './link-target';
import type { Route } from './route';
import type { FullRouteName, ParamName, Params, RouteName } from './route-name';
import type { Router } from './router';
import type { Screen, ScreenClass } from './screen';
import type { RouteNode } from './tree/route-node';

/** The base of routes and screens. It knows its place in the route tree, where the search for a `~` name begins. */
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

  /** Whether this very route is the current one; false for a layout around it. */
  get isRouteActive(): boolean {
    return this.router.current?.node === this.node;
  }

  /** False once the user is on the way out of this route. A late refusal must not bring them back for it. */
  get isWanted(): boolean {
    return this.router.isAt(this.node);
  }

  /** The ids of this route and of those above it, as it was last entered. */
  get params(): Params {
    return this.router.slotOf(this.node).params;
  }

  /** An id that this route is certain to have. */
  param(name: ParamName): string {
    const value = this.params[name];
    if (value === undefined) throw new Error(`The route ${this.node.name} has no ${name}`);
    return value;
  }

  /** The nearest route of a class around this one, wherever the two are mounted. */
  enclosing<R extends Route>(Class: abstract new (...args: never[]) => R): R {
    const routes = this.node.chain.map((node) => this.router.slotOf(node).route);
    const route = routes.findLast((candidate): candidate is R => candidate instanceof Class);
    if (!route) throw new Error(`No ${Class.name} encloses the route ${this.node.name}`);
    return route;
  }

  /** Another route's screen state, made now if that route has not been visited yet. */
  screenFor<S extends Screen>(name: RouteName, Class: ScreenClass<S>): S {
    return this.router.screenFor(name, Class, this.node);
  }

  /** Within a hook this redirects. */
  transitionTo(to: RouteName, options?: NavigationOptions): void {
    this.router.navigate({ ...options, to }, this.node);
  }

  /**
   * Leaves so that Back skips the screen that is showing: the way to refuse it, or to leave a deleted record.
   * A user who has left it already or is on the way out, as while a delete was slow, is left alone.
   */
  replaceWith(to: RouteName, options?: NavigationOptions): void {
    if (this.isWanted) this.router.navigate({ ...options, to, replace: true }, this.node);
  }
}
