import type { ParamName, RouteName } from './route-name';

export type QueryValue = string | number | boolean | readonly (string | number)[] | null | undefined;

export interface NavigationOptions {
  /** An id that is left out is taken from the current address. If an id is blank, the link leads nowhere. */
  params?: Partial<Record<ParamName, string | number | null>>;
  /**
   * The query values, by their names in the address. A value that is left out stays as its screen last had it. Null resets it.
   */
  query?: Record<string, QueryValue>;
}

/** A link's destination. Without `to`, the link changes only ids or the query of the current route. */
export interface LinkTarget extends NavigationOptions {
  to?: RouteName;
  /** Replaces the current history entry, so that Back skips it. */
  replace?: boolean;
}
