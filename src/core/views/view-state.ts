import { isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { reaction } from 'mobx';

/**
 * The state, tasks and derived values of one view, made by `useViewState`. React may make one and
 * throw it away, so the constructor and field initialisers start nothing: `setUp` does.
 */
export class ViewState<Props extends object = object> extends Owner {
  #startsPutOff: (() => void)[] | undefined;

  constructor(
    app: App,
    /** Always the newest props, each of them observable. */
    readonly props: Readonly<Props>,
  ) {
    super(app);
  }

  /** Called once, when the view has mounted and before it is painted. */
  setUp?(): void;

  /** For `useViewState`: loads that a render asks for wait until the returned function is called. */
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

  /** Calls `effect` now and whenever what `read` returns changes, until the view goes. For use in `setUp`. */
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
