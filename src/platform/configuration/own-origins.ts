import type { App } from '@core/services/app';
import { originOf } from '@lib/links/safe-href';
import { compact } from '@lib/values/presence';
import { Page } from '../page/page';
import { Configuration } from './configuration';

/** Returns the origins of the pages and files that belong to this deployment. */
export function ownOrigins(app: App): string[] {
  const { host, fileRedirectUrl, fileHosts = [] } = app.use(Configuration);
  // Skip a store whose address has a path. Others may have stores on the same host.
  const ownStores = fileHosts.filter((address) => /^https?:\/\/[^/]+\/?$/i.test(address));
  const addresses = compact([app.use(Page).address, host, fileRedirectUrl, ...ownStores]);

  return compact(addresses.map(originOf));
}
