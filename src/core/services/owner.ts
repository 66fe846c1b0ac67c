import type { App, ServiceClass } from './app';

/** The base of services, routes, screens and view states. It can use services, and can be destroyed. */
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

  /** Calls `cleanUp` when this owner is destroyed. The returned function takes that back. */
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
