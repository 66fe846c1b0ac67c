import type { ErrorObject } from '@core/errors/server-error';

export interface Loadable<T> {
  readonly value: T | undefined;
  /** True only while there is nothing to show yet. */
  readonly isLoading: boolean;
  readonly errors: readonly ErrorObject[];
  readonly retry: () => void;
}

export interface PagedLoadable<Item> extends Loadable<readonly Item[]> {
  readonly hasMore: boolean;
  readonly isLoadingMore: boolean;
  /** The rows on screen are being loaded again. */
  readonly isReloading?: boolean;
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

/** Several lists as one, which shows what has come of them and says what has not. */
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
