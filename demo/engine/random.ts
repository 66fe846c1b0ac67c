/** A random source that gives the same sequence for the same name, on every run. */
export class Random {
  #state: number;

  constructor(name: string) {
    this.#state = name.split('').reduce((hash, letter) => Math.imul(hash, 31) + letter.charCodeAt(0), 7);
  }

  /** From 0 up to, but not including, 1. (The Mulberry32 generator.) */
  next(): number {
    this.#state = (this.#state + 0x6d_2b_79_f5) | 0;
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), this.#state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  /** Both ends included. */
  integer(min: number, max: number): number {
    return min + Math.floor(this.next() * (max - min + 1));
  }

  decimal(min: number, max: number, places = 2): number {
    return Number((min + this.next() * (max - min)).toFixed(places));
  }

  chance(probability: number): boolean {
    return this.next() < probability;
  }

  pick<T>(items: readonly T[]): T {
    const item = items[this.integer(0, items.length - 1)];
    if (item === undefined) throw new Error('There is nothing to pick from');
    return item;
  }

  /** `count` different items, or all of them when there are fewer. */
  sample<T>(items: readonly T[], count: number): T[] {
    const remaining = [...items];
    return items.slice(0, count).flatMap(() => remaining.splice(this.integer(0, remaining.length - 1), 1));
  }
}
