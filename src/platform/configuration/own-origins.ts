import type { App } from '@core/services/app';
import { originOf } from '@lib/links/safe-href';
import { compact } from '@lib/values/presence';
import { Page } from '../page/page';
import { Configuration } from './configuration';

/** Returns the origins of this deployment's pages and files. */
export function ownOrigins(app: App): string[] {
  const { host, fileRedirectUrl, fileHosts = [] } = app.use(Configuration);
  // A store under a path shares its host with the stores of others.
  const ownStores = fileHosts.filter((address) => /^https?:\/\/[^/]+\/?$/i.test(address));
  const addresses = compact([app.use(Page).address, host, fileRedirectUrl, ...ownStores]);

  return compact(addresses.map(originOf));
}
