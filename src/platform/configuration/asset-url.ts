import type { Configuration } from './configuration';

/** Where a static file lies in this deployment: beside the page, unless the files have a host of their own. */
export function assetUrl({ assetHosts, environment }: Configuration, path: string): string {
  const host = assetHosts?.[environment]?.replace(/\/$/, '');

  return host ? `${host}/${path}` : path;
}
