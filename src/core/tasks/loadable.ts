import type { ErrorObject } from '@core/errors/server-error';

export interface Loadable<T> {
  readonly value: T | undefined;
  /** Whether there is nothing to show yet. False when old values show during a new load. */
  readonly isLoading: boolean;
  readonly errors: readonly ErrorObject[];
  /** Whether `value` belongs to an earlier request, such as that for other dates, while the present one is loading. */
  readonly isOutdated?: boolean | undefined;
  readonly retry: () => void;
}

export interface PagedLoadable<Item> extends Loadable<readonly Item[]> {
  readonly hasMore: boolean;
  readonly isLoadingMore: boolean;
  /** Whether a new load is running while the old rows show. */
  readonly isReloading?: boolean;
  readonly loadMore: () => void;
}

/** Returns the same load with another value, which `map` makes from the original one. */
export function mapLoadable<T, Mapped>(source: Loadable<T>, map: (value: T) => Mapped): Loadable<Mapped> {
  return {
    get value() {
      const { value } = source;
      return value === undefined ? undefined : map(value);
    },
    get isLoading() {
      return source.isLoading;
    },
    get errors() {
      return source.errors;
    },
    get isOutdated() {
      return source.isOutdated;
    },
    retry: () => source.retry(),
  };
}

/** Joins several lists into one. It shows the lists that have loaded, and the errors of the others. */
export function joinLoadables<Item>(
  sources: readonly Loadable<readonly Item[]>[],
): Loadable<readonly Item[]> {
  return {
    get value() {
      return sources.some(({ value }) => value) ? sources.flatMap(({ value = [] }) => value) : undefined;
    },
    get isLoading() {
      return sources.some(({ isLoading }) => isLoading);
    },
    get errors() {
      return sources.flatMap(({ errors }) => errors);
    },
    retry: () => sources.filter(({ errors }) => errors.length > 0).forEach((source) => source.retry()),
  };
}
