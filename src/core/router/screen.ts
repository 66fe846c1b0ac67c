import { runInAction } from 'mobx';
import type { QueryValue } from './link-target';
import { QueryField, type QueryParamOptions } from './query-field';
import type { Route } from './route';
import { RouteMember } from './route-member';
import type { Router } from './router';
import type { RouteNode } from './tree/route-node';

export type ScreenClass<S extends Screen = Screen> = new (router: Router, node: RouteNode) => S;

/** A screen's query parameters and other state. It is kept when the user leaves the screen. */
export class Screen<R extends Route = Route> extends RouteMember {
  readonly queryFields = new Map<string, QueryField>();

  /** Use this in getters and tasks only. The route does not exist yet when field initializers run. */
  get route(): R {
    const route = this.router.routeFor(this.node.name);
    if (!route) throw new Error(`The route ${this.node.name} has not been loaded`);
    return route as R;
  }

  /** All query parameters. Pass them to a link's `query`. */
  get query(): Record<string, QueryValue> {
    return Object.fromEntries([...this.queryFields.values()].map((field) => [field.key, field.value]));
  }

  /** Resets the named query parameters to their defaults. Without names, resets all of them. */
  resetQuery(...names: string[]): void {
    runInAction(() => {
      for (const field of this.queryFields.values()) {
        if (names.length === 0 || names.includes(field.name))
          this.router.writeQueryField(field, field.defaultValue);
      }
    });
  }
}

interface DatedDefault {
  /** Replaces the field's first value by one that is read again at each visit, such as today. The client may stay open for days. */
  presentDefault?: (screen: Screen) => QueryValue;
}

/**
 * Keeps a field of a screen state and the address in step: `@queryParam({ refreshModel: true }) accessor q = ''`. The field's
 * first value is its default, which does not show in the address.
 */
export function queryParam({ presentDefault, ...options }: QueryParamOptions & DatedDefault = {}) {
  return function <This extends Screen, Value extends QueryValue>(
    _field: ClassAccessorDecoratorTarget<This, Value>,
    context: ClassAccessorDecoratorContext<This, Value>,
  ): ClassAccessorDecoratorResult<This, Value> {
    const name = String(context.name);

    return {
      init(defaultValue) {
        const usual = presentDefault ? () => presentDefault(this) : defaultValue;
        this.queryFields.set(name, new QueryField(name, usual, options));
        return defaultValue;
      },

      get() {
        return this.queryFields.get(name)?.value as Value;
      },

      set(value) {
        const field = this.queryFields.get(name);
        if (field) this.router.writeQueryField(field, value);
      },
    };
  };
}
