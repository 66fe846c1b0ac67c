import type { Configuration } from './configuration';

/** Returns the address of a static file. It is in the folder of the page, unless the configuration names another host. */
export function assetUrl(
  { assetHosts, environment }: Pick<Configuration, 'assetHosts' | 'environment'>,
  path: string,
): string {
  const host = assetHosts?.[environment]?.replace(/\/$/, '');
  const relativePath = path.replace(/^\//, '');

  return host ? `${host}/${relativePath}` : relativePath;
}
