import type { Seen } from '@data/persistence/recheck';
import { observable, runInAction } from 'mobx';

/** The rows that the user has ticked, to be changed together. */
export class RowSelection<Item> {
  /** With a map, a tick redraws only its own row. With a set, it would redraw all rows. */
  private readonly ticked = observable.map<Seen<Item>, true>([], { deep: false });

  has(item: Item): boolean {
    return this.ticked.has(item);
  }

  /**
   * Returns those of these rows that are ticked. Pass the rows that show now. Ticked rows that a filter hides, or that were
   * deleted, are then left out.
   */
  among<Shown extends Item>(items: readonly Shown[]): Seen<Shown>[] {
    return items.filter((item) => this.ticked.has(item));
  }

  toggle(item: Item): void {
    if (!this.ticked.delete(item)) this.ticked.set(item, true);
  }

  tick(items: readonly Item[]): void {
    this.ticked.merge(items.map((item): [Item, true] => [item, true]));
  }

  untick(items: readonly Seen<Item>[]): void {
    runInAction(() => items.forEach((item) => this.ticked.delete(item)));
  }

  replace(items: readonly Item[]): void {
    this.ticked.replace(items.map((item): [Item, true] => [item, true]));
  }

  readonly clear = (): void => this.ticked.clear();
}
