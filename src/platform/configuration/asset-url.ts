import type { Configuration } from './configuration';

/** Returns the address of a static file. It is in the folder of the page, unless the configuration names another host. */
export function assetUrl({ assetHosts, environment }: Configuration, path: string): string {
  const host = assetHosts?.[environment]?.replace(/\/$/, '');

  return host ? `${host}/${path}` : path;
}
