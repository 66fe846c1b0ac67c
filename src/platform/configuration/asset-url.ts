import type { Configuration } from './configuration';

/** Returns the address of a static file. It lies beside the page, unless the configuration names a host for such files. */
export function assetUrl({ assetHosts, environment }: Configuration, path: string): string {
  const host = assetHosts?.[environment]?.replace(/\/$/, '');

  return host ? `${host}/${path}` : path;
}
