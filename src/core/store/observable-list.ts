import { createAtom } from 'mobx';

/** An observable list. It makes its array only once after each change, so adding and reading are cheap. */
export class ObservableList<Item> {
  readonly #items = new Set<Item>();
  readonly #atom = createAtom('ObservableList');
  #array: readonly Item[] | undefined;

  get items(): readonly Item[] {
    this.#atom.reportObserved();
    return (this.#array ??= [...this.#items]);
  }

  add(item: Item): void {
    this.#items.add(item);
    this.#changed();
  }

  delete(item: Item): void {
    if (this.#items.delete(item)) this.#changed();
  }

  #changed(): void {
    this.#array = undefined;
    this.#atom.reportChanged();
  }
}
