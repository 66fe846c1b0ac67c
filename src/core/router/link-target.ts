import type { ParamName, RouteName } from './route-name';

export type QueryValue = string | number | boolean | readonly (string | number)[] | null | undefined;

export interface NavigationOptions {
  /** Ids that are left out are those of the current address. One that is given but blank leads nowhere. */
  params?: Partial<Record<ParamName, string | number | null>>;
  /** By their names in the address. Those left out keep the value that their screen last had; null resets one. */
  query?: Record<string, QueryValue>;
}

/** A link's destination. Without `to`, the link changes only ids or the query of the current route. */
export interface LinkTarget extends NavigationOptions {
  to?: RouteName;
  /** Takes the place of the current history entry, so that Back skips it. */
  replace?: boolean;
}
