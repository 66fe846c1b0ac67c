import { isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { reaction } from 'mobx';

/**
 * The state, tasks and derived values of one view. Create it with `useViewState`. React may create a state and never show it, so
 * start nothing in the constructor or in fields: use `setUp`.
 */
export class ViewState<Props extends object = object> extends Owner {
  #startsPutOff: (() => void)[] | undefined;

  constructor(
    app: App,
    /** The newest props. Each of them is observable. */
    readonly props: Readonly<Props>,
  ) {
    super(app);
  }

  /** Called once, after the view was mounted and before it is painted. */
  setUp?(): void;

  /** Used by `useViewState`. Loads that a render starts wait until the returned function is called. */
  putOffStarts(): () => void {
    const starts: (() => void)[] = (this.#startsPutOff = []);

    return () => {
      this.#startsPutOff = undefined;
      for (const start of starts) queueMicrotask(start);
    };
  }

  afterRender(start: () => void): void {
    if (this.#startsPutOff) this.#startsPutOff.push(start);
    else queueMicrotask(start);
  }

  /** Calls `effect` now, and whenever the result of `read` changes, until the view is closed. Use it in `setUp`. */
  protected watch<const T>(read: () => T, effect: (value: T) => void): void {
    const readWithSnapshot = () => {
      const value = read();
      return { value, snapshot: snapshotOf(value) };
    };

    this.onDestroy(
      reaction(readWithSnapshot, ({ value }) => effect(value), {
        fireImmediately: true,
        equals: (a, b) => isSameValue(a.snapshot, b.snapshot),
      }),
    );
  }
}
