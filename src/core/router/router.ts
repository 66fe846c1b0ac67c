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
 * Knows where the user is, and leads to other screens. Navigating never fails: a screen that cannot be opened shows the
 * failure itself.
 *
 * The search for a `~` name begins at `base`, which is the current route by default.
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

  /** Why a screen could not be opened. It shows in place of the route below the last active one. */
  get failure(): { error: unknown } | undefined {
    return this.#runner.shown?.failure;
  }

  /** Goes to the address in the address bar, and follows it from then on. */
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

  /** Goes to an address inside the client, given with or without its leading "#". */
  visit(address: string, { replace = false }: { replace?: boolean } = {}): void {
    this.#runner.begin(this.tree.destinationOf(address), 'navigation', replace);
  }

  back(): void {
    this.use(RouterHistory).go(-1);
  }

  /** Runs the model hooks again. */
  refresh(): void {
    this.activeSlots[0]?.invalidate();

    // A transition under way picks the stale route up, and must not be cancelled for it.
    const current = this.resolve({});
    if (current && !this.pending) this.#runner.begin(current, 'navigation', true);
  }

  /** Resolves once no transition is under way, redirects and query writes included. */
  async settled(): Promise<void> {
    do await when(() => !this.pending);
    while (this.pending);
  }

  /** Returns a link's destination. Undefined if the name is unknown from `base`, or an id is missing. */
  resolve({ to, params = {}, query = {} }: LinkTarget, base?: RouteNode): Destination | undefined {
    // A route that is being entered redirects with the ids of the address that it was asked for.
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

  /** Whether the user is at this route or beneath it, and not on the way out; given ids, with the same records. */
  isAt(node: RouteNode, params?: Params): boolean {
    const place = this.pending?.to ?? this.current;
    if (!place?.node.chain.includes(node)) return false;
    return !params || idsKey(node, place.params) === idsKey(node, params);
  }

  /** Whether the named route, or one beneath it, is showing. */
  isActive(name: RouteName, base?: RouteNode): boolean {
    const node = this.#find(name, base);
    return Boolean(node && this.current?.node.chain.includes(node));
  }

  routeFor(name: RouteName, base?: RouteNode): Route | undefined {
    const node = this.#find(name, base);
    return node && this.slotOf(node).route;
  }

  /** The screen state of the name's layout if it has one, else of its page. */
  screenFor<S extends Screen>(name: RouteName, Class: ScreenClass<S>, base?: RouteNode): S {
    const node = this.#find(name, base);
    if (!node) throw new Error(`The route ${name} is unknown here`);
    return this.slotOf(node.load ? node : node.leaf).screenOf(Class);
  }

  /** Asked on every transition before a route is entered. It may hold, redirect or abort, as a hook may. */
  addGate(gate: TransitionListener): () => void {
    this.#runner.gates.add(gate);
    return () => this.#runner.gates.delete(gate);
  }

  /** Hears of every completed transition, also of those that changed only the query. */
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
