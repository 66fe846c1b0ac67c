import type { Query } from './query';

/** The `meta` of a query that asks for server-computed values of one resource: `{ job_site: 'can_delete' }`. */
export function metaQuery(resource: string, keys: string | readonly string[]): Query['meta'] {
  return { [resource.replaceAll('-', '_')]: keys };
}
