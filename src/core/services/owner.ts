import type { App, ServiceClass } from './app';

/** Anything with a lifetime that uses services: a service, a route, a screen state, a view's state. */
export class Owner {
  readonly #cleanUps = new Set<() => void>();
  #isDestroyed = false;

  constructor(readonly app: App) {}

  get isDestroyed(): boolean {
    return this.#isDestroyed;
  }

  use<T extends object>(Class: ServiceClass<T>): T {
    return this.app.use(Class);
  }

  /** Runs `cleanUp` when this owner ends. Returns a function that withdraws it. */
  onDestroy(cleanUp: () => void): () => void {
    this.#cleanUps.add(cleanUp);
    return () => this.#cleanUps.delete(cleanUp);
  }

  destroy(): void {
    this.#isDestroyed = true;
    for (const cleanUp of this.#cleanUps) cleanUp();
    this.#cleanUps.clear();
  }
}
