import type { ErrorObject } from '@core/errors/server-error';

/** What a view needs to show anything that loads, whichever kind of task is behind it. */
export interface Loadable<T> {
  readonly value: T | undefined;
  /** There is nothing to show yet, and it is on its way. */
  readonly isLoading: boolean;
  /** Why the last try failed; empty when it did not. */
  readonly errors: readonly ErrorObject[];
  readonly retry: () => void;
}

/** A list that arrives a page at a time. */
export interface PagedLoadable<Item> extends Loadable<readonly Item[]> {
  readonly hasMore: boolean;
  readonly isLoadingMore: boolean;
  readonly loadMore: () => void;
}

/** The same load, seen through a function of its value. */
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
    retry: () => source.retry(),
  };
}
