import type { Query } from './query';

/** Returns the `meta` of a query that asks for computed values: `{ job_site: 'can_delete' }`. */
export function metaQuery(resource: string, keys: string | readonly string[]): Query['meta'] {
  return { [resource.replaceAll('-', '_')]: keys };
}
