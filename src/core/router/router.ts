import { Service } from '@core/services/service';
import { when } from 'mobx';
import { Destination, idsKey } from './destination';
import { RouterHistory } from './history/router-history';
import type { LinkTarget, NavigationOptions, QueryValue } from './link-target';
import { queryText, queryWith, type QueryField } from './query-field';
import type { Route } from './route';
import type { Params, RouteName } from './route-name';
import { RouteSlot } from './route-slot';
import type { Screen, ScreenClass } from './screen';
import type { Transition } from './transition';
import { TransitionRunner, type TransitionListener } from './transition-runner';
import type { RouteNode } from './tree/route-node';
import { RouteTree } from './tree/route-tree';

/**
 * Knows where the user is, and opens other screens. Navigating never throws: if a screen cannot be opened, the failure shows in
 * its place. The search for a `~` name begins at `base`, which is the current route by default.
 */
export class Router extends Service {
  readonly tree = this.use(RouteTree);

  readonly #runner = new TransitionRunner(this);
  readonly #slots = new Map<RouteNode, RouteSlot>();

  /** Undefined until the first screen is shown. */
  get current(): Destination | undefined {
    return this.#runner.shown?.destination;
  }

  get pending(): Transition | undefined {
    return this.#runner.pending;
  }

  get activeSlots(): readonly RouteSlot[] {
    return this.#runner.shown?.slots ?? [];
  }

  /** Why a screen could not be opened. The failure shows inside the last route that did open. */
  get failure(): { error: unknown } | undefined {
    return this.#runner.shown?.failure;
  }

  /** Opens the address in the address bar, and follows its changes from then on. */
  start(): void {
    const history = this.use(RouterHistory);
    const follow = (isReturn: boolean) => {
      if (this.isDestroyed) return;
      this.#runner.begin(this.tree.destinationOf(history.address), isReturn ? 'history' : 'address', true);
    };

    history.listen(follow);
    follow(false);
  }

  transitionTo(to: RouteName, options?: NavigationOptions): void {
    this.navigate({ ...options, to });
  }

  replaceWith(to: RouteName, options?: NavigationOptions): void {
    this.navigate({ ...options, to, replace: true });
  }

  navigate(target: LinkTarget, base?: RouteNode): void {
    const destination = this.resolve(target, base);
    if (!destination)
      throw new Error(`The route ${target.to ?? this.current?.name} is unknown here, or lacks an id`);
    this.visit(destination.address, target);
  }

  /** Opens an address of this client, with or without its "#". */
  visit(address: string, { replace = false }: { replace?: boolean } = {}): void {
    this.#runner.begin(this.tree.destinationOf(address), 'navigation', replace);
  }

  back(): void {
    this.use(RouterHistory).go(-1);
  }

  /** Runs the model hooks again. */
  refresh(): void {
    this.activeSlots[0]?.invalidate();

    // A running transition must not be cancelled for this. It loads stale routes when it ends.
    const current = this.resolve({});
    if (current && !this.pending) this.#runner.begin(current, 'navigation', true);
  }

  /** Resolves when no transition is running. Waits for redirects and for changes to the query, too. */
  async settled(): Promise<void> {
    do await when(() => !this.pending);
    while (this.pending);
  }

  /** Returns a link's destination. Undefined if no route has this name as seen from `base`, or if an id is missing. */
  resolve({ to, params = {}, query = {} }: LinkTarget, base?: RouteNode): Destination | undefined {
    // If `base` is just being entered, its ids are newer than the current address's.
    const baseParams = base && this.slotOf(base).params;
    const node = to ? this.#find(to, base)?.leaf : this.current?.node;
    if (!node) return undefined;

    const known = { ...this.current?.params, ...baseParams, ...params };
    if (node.paramNames.some((name) => (known[name] ?? '') === '')) return undefined;
    const ids = Object.fromEntries(node.paramNames.map((name) => [name, String(known[name])]));

    const remembering = node.chain
      .map((link) => this.slotOf(link))
      .filter((slot) => slot.remembersQueryFor(ids));
    const fields = remembering.flatMap((slot) => slot.queryFields);
    const result = { ...queryWith(to ? {} : (this.current?.query ?? {}), fields) };

    for (const [key, value] of Object.entries(query)) {
      const isDefault = fields.some((field) => field.key === key && field.defaultText === queryText(value));
      if (value == null || isDefault) delete result[key];
      else result[key] = queryText(value);
    }
    return new Destination(node, ids, result);
  }

  hasScreen(name: RouteName): boolean {
    return this.#find(name)?.hasScreen ?? false;
  }

  /** Whether the user is at this route or beneath it, and is not leaving. With `params`, the ids must be the same, too. */
  isAt(node: RouteNode, params?: Params): boolean {
    const place = this.pending?.to ?? this.current;
    if (!place?.node.chain.includes(node)) return false;
    return !params || idsKey(node, place.params) === idsKey(node, params);
  }

  /** Whether the route or one beneath it is showing. */
  isActive(name: RouteName, base?: RouteNode): boolean {
    const node = this.#find(name, base);
    return Boolean(node && this.current?.node.chain.includes(node));
  }

  routeFor(name: RouteName, base?: RouteNode): Route | undefined {
    const node = this.#find(name, base);
    return node && this.slotOf(node).route;
  }

  /** Returns the screen state of the route's layout. If it has no layout, returns its page's. */
  screenFor<S extends Screen>(name: RouteName, Class: ScreenClass<S>, base?: RouteNode): S {
    const node = this.#find(name, base);
    if (!node) throw new Error(`The route ${name} is unknown here`);
    return this.slotOf(node.load ? node : node.leaf).screenOf(Class);
  }

  /** Calls `gate` on every transition, before a route is entered. Like a hook, it may wait, redirect or abort. */
  addGate(gate: TransitionListener): () => void {
    this.#runner.gates.add(gate);
    return () => this.#runner.gates.delete(gate);
  }

  /** Calls `listener` after every transition, also if only the query has changed. */
  onDidTransition(listener: TransitionListener): () => void {
    this.#runner.arrivalListeners.add(listener);
    return () => this.#runner.arrivalListeners.delete(listener);
  }

  slotOf(node: RouteNode): RouteSlot {
    let slot = this.#slots.get(node);
    if (!slot) this.#slots.set(node, (slot = new RouteSlot(this, node)));
    return slot;
  }

  writeQueryField(field: QueryField, value: QueryValue): void {
    this.#runner.writeQueryField(field, value);
  }

  override destroy(): void {
    this.#runner.destroy();
    for (const slot of this.#slots.values()) slot.destroy();
    super.destroy();
  }

  #find(name: RouteName, base = this.current?.node): RouteNode | undefined {
    return this.tree.find(name, base);
  }
}
