/** Filled from the route tree by `npm run generate`, so that a misspelt name fails to compile. */
export interface RouteRegistry {}

type Registered<Key extends string> =
  RouteRegistry extends Record<Key, infer Names extends string> ? Names : string;

export type FullRouteName = Registered<'name'>;

/**
 * A full name, or `~` and the end of one. `~job-sites.show` is the `show` of the nearest
 * `job-sites`, seen from the present route.
 */
export type RouteName = FullRouteName | `~${Registered<'ending'>}`;

/** The name of a dynamic segment, such as `job_site_id`. */
export type ParamName = Registered<'param'>;

export type Params = Readonly<Partial<Record<ParamName, string>>>;
