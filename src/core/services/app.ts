/** A service is known by its class. For an abstract class, `App.provide` must supply the implementation. */
export type ServiceClass<T extends object> = abstract new (app: App) => T;

/** A running application with its services. No module holds state, so each test can start its own. */
export class App {
  readonly #factories = new Map<ServiceClass<object>, (app: App) => object>();
  readonly #services = new Map<ServiceClass<object>, object>();

  use<T extends object>(Class: ServiceClass<T>): T {
    let service = this.#services.get(Class);
    if (!service) {
      const factory = this.#factories.get(Class);
      service = factory ? factory(this) : (Reflect.construct(Class, [this]) as T);
      this.#services.set(Class, service);
    }
    return service as T;
  }

  /** Replaces a service. Call it before the service is first used. */
  provide<T extends object>(Class: ServiceClass<T>, factory: (app: App) => NoInfer<T>): this {
    if (this.#services.has(Class)) throw new Error(`${Class.name} is already in use and cannot be replaced`);
    this.#factories.set(Class, factory);
    return this;
  }

  destroy(): void {
    for (const service of [...this.#services.values()].toReversed()) {
      if ('destroy' in service && typeof service.destroy === 'function') service.destroy();
    }
  }
}
