import { tracked } from '@core/reactive/tracked';
import { cancelTasksOf } from '@core/tasks/owned-runs';
import { runInAction } from 'mobx';
import type { ComponentType } from 'react';
import type { HookName } from './behaviour';
import { idsKey } from './destination';
import { loadScreen } from './load-screen';
import type { QueryField } from './query-field';
import type { Route } from './route';
import type { Params } from './route-name';
import type { Router } from './router';
import type { Screen, ScreenClass } from './screen';
import type { Transition } from './transition';
import type { RouteNode } from './tree/route-node';

/**
 * The router has one of these for each route name. It keeps the route, its screen state and its view, with the ids
 * and the query of the last visit.
 */
export class RouteSlot {
  @tracked accessor params: Params = {};
  @tracked accessor screen: Screen | undefined;
  route: Route | undefined;
  View: ComponentType | undefined;

  /** Whether the model hooks have started to run, and the screen is not set up yet. */
  isEntering = false;

  #idsKey: string | undefined;
  #modelKey: string | undefined;

  constructor(
    private readonly router: Router,
    readonly node: RouteNode,
  ) {}

  get queryFields(): QueryField[] {
    return [...(this.screen?.queryFields.values() ?? [])];
  }

  /** Whether the ids or query values have changed since the model hooks ran. Also true if they have never run. */
  get isStale(): boolean {
    return this.#modelKey !== this.#currentModelKey();
  }

  /** Whether to keep the query values. Another customer's screen does not take over this customer's filters. */
  remembersQueryFor(params: Params): boolean {
    return this.#idsKey === undefined || this.#idsKey === idsKey(this.node, params);
  }

  screenOf<S extends Screen>(Class: ScreenClass<S>): S {
    const screen = (this.screen ??= new Class(this.router, this.node));
    if (!(screen instanceof Class))
      throw new Error(`The screen state of ${this.node.name} is no ${Class.name}`);
    return screen;
  }

  async load(): Promise<void> {
    if (this.route) return;

    const { RouteClass, View } = await loadScreen(this.node);
    this.route ??= new RouteClass(this.router, this.node);
    this.View = View;
  }

  /** Takes the ids and query values of the transition's destination. */
  aimAt({ to, startedAt }: Transition): void {
    const key = idsKey(this.node, to.params);
    const hasNewIds = key !== this.#idsKey;
    this.#idsKey = key;

    runInAction(() => {
      if (hasNewIds)
        this.params = Object.fromEntries(this.node.paramNames.map((name) => [name, to.params[name]]));
      for (const field of this.queryFields)
        if (hasNewIds || field.writtenAt < startedAt) field.read(to.query);
    });
  }

  invalidate(): void {
    this.#modelKey = undefined;
  }

  /** Runs the model hooks. Stops as soon as the transition is aborted or replaced by another. */
  async enter(transition: Transition): Promise<void> {
    const { route } = this;
    if (!route) return;

    const isOver = () => this.router.pending !== transition;

    this.isEntering = true;
    route.failure = undefined;

    for (const hook of this.hooks('beforeModel')) if (!isOver()) await hook(transition);
    if (isOver()) return;

    // Set this before `model` runs. If a refresh is requested meanwhile, the route must count as stale.
    this.#modelKey = this.#currentModelKey();
    route.model();
    if (isOver()) this.invalidate();
  }

  /** Returns the hooks of one name: those of the behaviours, then the route's own. */
  hooks(name: HookName): ((transition: Transition) => unknown)[] {
    const { route } = this;
    if (!route) return [];

    return [
      ...route.behaviours.map(
        (behaviour) => (transition: Transition) => behaviour[name]?.(route, transition),
      ),
      (transition) => route[name]?.(transition),
    ];
  }

  leave(): void {
    this.isEntering = false;
    this.invalidate();
    if (this.route) cancelTasksOf(this.route);
  }

  destroy(): void {
    this.route?.destroy();
    this.screen?.destroy();
  }

  #currentModelKey(): string {
    const refreshing = this.queryFields.filter((field) => field.options.refreshModel);
    return JSON.stringify([this.#idsKey, refreshing.map((field) => field.text)]);
  }
}
