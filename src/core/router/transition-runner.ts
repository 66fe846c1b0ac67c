import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { isCancellation } from '@core/tasks/cancellation';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { runInAction } from 'mobx';
import type { HookName } from './behaviour';
import type { Destination } from './destination';
import { RouterHistory } from './history/router-history';
import type { QueryValue } from './link-target';
import { queryWith, type QueryField } from './query-field';
import type { RouteSlot } from './route-slot';
import type { Router } from './router';
import type { Intent, Transition } from './transition';
import { TransitionPresenter } from './transition-presenter';

const MAX_REDIRECTS = 50;

export type TransitionListener = (transition: Transition) => unknown;

/** The routes on screen. If a route failed to open, `slots` ends above it, and `failure` shows in its place. */
interface Shown {
  destination: Destination;
  slots: readonly RouteSlot[];
  failure?: { error: unknown };
}

async function settled(work: Promise<void>): Promise<PromiseSettledResult<void>> {
  const [result] = await Promise.allSettled([work]);
  return result;
}

/** Whether the user goes from a "New…" form to its list, or to a record of that list. Then Back should skip the empty form. */
function isDoneWithNewForm(from: Destination | undefined, to: Destination): boolean {
  const form = from?.node.chain.findLast(({ key }) => key === 'new');

  return !!form?.parent && to.node.chain.includes(form.parent) && !to.node.chain.includes(form);
}

export class TransitionRunner extends Service {
  @tracked accessor shown: Shown | undefined;
  @tracked accessor pending: Transition | undefined;

  readonly gates = new Set<TransitionListener>();
  readonly arrivalListeners = new Set<TransitionListener>();

  /** Routes whose hooks have run since the last completed transition. It may include routes that were never shown. */
  readonly #entered = new Set<RouteSlot>();
  #count = 0;
  #shownSince = 0;
  #redirects = 0;

  constructor(private readonly router: Router) {
    super(router.app);
  }

  get #fields(): QueryField[] {
    return this.shown?.slots.flatMap((slot) => slot.queryFields) ?? [];
  }

  begin(to: Destination, intent: Intent, replace: boolean): void {
    const { pending: replaced } = this;
    const from = this.shown?.destination;

    const transition: Transition = {
      from,
      to,
      intent,
      // A redirect adds or replaces a history entry, as the transition before it would have done.
      replace: replaced && !replaced.isQueryOnly ? replaced.replace : replace || isDoneWithNewForm(from, to),
      isQueryOnly: from?.path === to.path && !this.shown?.failure,
      startedAt: intent === 'recovery' ? this.#shownSince : ++this.#count,
      abort: () => this.#abort(transition),
    };

    this.#redirects = replaced && !transition.isQueryOnly ? this.#redirects + 1 : 0;
    this.pending = transition;

    // Hooks must not run inside the caller's task. Otherwise, the loads that they start would be cancelled with that task.
    queueMicrotask(() => {
      this.#run(transition).catch((error: unknown) => this.#report(error));
    });
  }

  writeQueryField(field: QueryField, value: QueryValue): void {
    const isSame = Object.is(field.value, value);
    field.write(value);
    if (isSame) return;

    field.writtenAt = ++this.#count;
    queueMicrotask(() => this.#syncQuery());
  }

  override destroy(): void {
    this.pending = undefined;
    super.destroy();
  }

  /** Writes changed query fields into the address. During a transition this waits, because it would cancel the transition. */
  #syncQuery(): void {
    if (!this.shown || this.pending || this.isDestroyed) return;

    const { destination: current, slots } = this.shown;
    const changed = this.#fields.filter((field) => field.differsFrom(current.query));
    // A list that was opened yesterday has no day in its address. If the user now chooses today, only the list changes.
    if (changed.length === 0 && !slots.some((slot) => slot.isStale)) return;

    const replace = changed.every((field) => field.options.replace);
    this.begin(current.withQuery(queryWith(current.query, changed)), 'navigation', replace);
  }

  #abort(transition: Transition): void {
    if (this.pending !== transition) return;

    // A parent route that stays on screen may already show the refused ids. So going back needs a transition, too.
    if (this.shown) this.begin(this.shown.destination, 'recovery', true);
    else this.begin(this.router.tree.destinationOf('/'), 'navigation', true);
  }

  async #run(transition: Transition): Promise<void> {
    const isOver = () => this.pending !== transition;
    const slots = transition.to.node.chain.map((node) => this.router.slotOf(node));
    let enteredCount = 0;
    let failure: Shown['failure'];

    try {
      if (this.#redirects > MAX_REDIRECTS)
        throw new Error(`The way to ${transition.to.name} redirects in a circle`);

      if (!transition.isQueryOnly && transition.intent !== 'recovery') {
        for (const slot of this.shown?.slots.toReversed() ?? [])
          if (!isOver()) this.#tell(slot, 'willTransition', transition);
      }
      for (const gate of this.gates) if (!isOver()) await gate(transition);
      if (isOver()) return;

      const loads = slots.map((slot) => settled(slot.load()));

      // Enters a route as soon as its own code has loaded. So its data loads at the same time as the code of its children.
      for (const [depth, slot] of slots.entries()) {
        const load = await loads[depth];
        if (isOver()) return;
        if (load?.status === 'rejected') throw load.reason;

        await this.#enterIfChanged(slot, transition);
        enteredCount += 1;
      }
      if (!isOver()) this.#followRedirect(transition.to);
    } catch (error) {
      if (isCancellation(error)) transition.abort();
      if (isOver()) return;

      this.use(FailureReporter).reportShown(error);
      failure = { error };
    }

    if (isOver()) return;
    this.use(TransitionPresenter).present(transition, () => {
      if (!isOver()) this.#arrive(transition, slots.slice(0, enteredCount), failure);
    });
  }

  async #enterIfChanged(slot: RouteSlot, transition: Transition): Promise<void> {
    const shownSlots = this.shown?.slots ?? [];

    slot.aimAt(transition);
    if (shownSlots.includes(slot) && !slot.isStale) return;

    for (const other of shownSlots) if (other.node.chain.includes(slot.node)) other.invalidate();
    this.#entered.add(slot);
    await slot.enter(transition);
  }

  #followRedirect({ node, params, query }: Destination): void {
    if (node.redirect) this.router.navigate({ to: node.redirect, params, query, replace: true }, node);
  }

  #arrive(transition: Transition, slots: RouteSlot[], failure: Shown['failure']): void {
    const before = this.shown?.slots ?? [];
    const leftSlots = [...new Set([...before, ...this.#entered])].filter((slot) => !slots.includes(slot));
    const fields = slots.flatMap((slot) => slot.queryFields);
    const destination = transition.to.withQuery(queryWith(transition.to.query, fields));

    const history = this.use(RouterHistory);
    if (transition.intent !== 'recovery' || !history.revert())
      history.show(destination.address, transition.replace);

    this.#entered.clear();
    this.#shownSince = transition.startedAt;

    runInAction(() => {
      this.shown = { destination, slots, failure };
      this.pending = undefined;

      for (const slot of leftSlots.toSorted((a, b) => b.node.chain.length - a.node.chain.length)) {
        slot.leave();
        this.#tell(slot, 'deactivate', transition);
      }

      for (const slot of slots.filter(({ isEntering }) => isEntering)) {
        slot.isEntering = false;
        if (!before.includes(slot)) this.#tell(slot, 'activate', transition);
        this.#tell(slot, 'setup', transition);
      }

      for (const listener of this.arrivalListeners) this.#safely(() => listener(transition));

      this.#catchUp(slots, destination);
    });
  }

  /** Adds the query parameters that were set during the transition to the address, without another history entry. */
  #catchUp(slots: readonly RouteSlot[], { query }: Destination): void {
    const isBehind =
      slots.some((slot) => slot.isStale) || this.#fields.some((field) => field.differsFrom(query));
    if (!isBehind || this.pending || !this.shown || this.shown.failure) return;

    this.begin(this.shown.destination.withQuery(queryWith(query, this.#fields)), 'navigation', true);
  }

  #tell(slot: RouteSlot, name: HookName, transition: Transition): void {
    for (const hook of slot.hooks(name)) this.#safely(() => hook(transition));
  }

  /** Reports a hook's error and goes on. Otherwise the router would stop between two screens. */
  #safely(call: () => unknown): void {
    try {
      call();
    } catch (error) {
      this.#report(error);
    }
  }

  #report(error: unknown): void {
    this.use(FailureReporter).report(error);
  }
}
