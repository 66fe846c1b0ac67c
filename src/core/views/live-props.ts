import { isSameValue } from '@core/reactive/is-same-value';
import { type IAtom, createAtom, runInAction } from 'mobx';
import { isValidElement } from 'react';

/** Makes a component's props observable. Readers are notified only of the props that they have read. */
export class LiveProps<Props extends object> {
  readonly view: Props;

  private readonly atoms = new Map<PropertyKey, IAtom>();
  private published: Props;
  private isEcho = false;

  constructor(private current: Props) {
    this.published = current;

    this.view = new Proxy({} as Props, {
      get: (_, key) => this.read(key),
      has: (_, key) => key in this.current,
      ownKeys: () => Reflect.ownKeys(this.current),
      getOwnPropertyDescriptor: (_, key) =>
        key in this.current ? { enumerable: true, configurable: true } : undefined,
    });
  }

  /** Call this during a render. The new props can be read at once, but observers are not notified yet. */
  receive(props: Props): void {
    this.current = props;
  }

  /** Call this after a render. Notifies the observers of the props that have changed. */
  publish(): void {
    const { current, published } = this;
    this.published = current;

    // A notification can render the component again, which creates its inline functions and elements anew. Count those as
    // unchanged, otherwise it would render forever.
    const areAlike = this.isEcho ? areBothMadeInline : undefined;

    const changed = [...this.atoms].filter(
      ([key]) => !isSameValue(Reflect.get(current, key), Reflect.get(published, key), areAlike),
    );

    if (changed.length === 0) return;

    this.isEcho = true;
    queueMicrotask(() => (this.isEcho = false));
    runInAction(() => changed.forEach(([, atom]) => atom.reportChanged()));
  }

  private read(key: PropertyKey): unknown {
    const atom = this.atoms.get(key) ?? createAtom('prop');
    this.atoms.set(key, atom);
    atom.reportObserved();

    return Reflect.get(this.current, key);
  }
}

function areBothMadeInline(a: unknown, b: unknown): boolean {
  return [a, b].every((value) => typeof value === 'function' || isValidElement(value));
}
