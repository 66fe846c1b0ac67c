import type { Configuration } from './configuration';

/** Where a static file lies in this deployment. */
export function assetUrl({ assetHosts, environment }: Configuration, path: string): string {
  const host = assetHosts?.[environment] ?? '';
  return `${host.replace(/\/$/, '')}/${path.replace(/^\//, '')}`;
}
