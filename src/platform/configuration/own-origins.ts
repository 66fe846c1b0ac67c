import type { App } from '@core/services/app';
import { originOf } from '@lib/links/safe-href';
import { compact } from '@lib/values/presence';
import { Page } from '../page/page';
import { Configuration } from './configuration';

/** Where this deployment's pages and files lie. */
export function ownOrigins(app: App): string[] {
  const { host, fileRedirectUrl, fileHosts = [] } = app.use(Configuration);
  const addresses = compact([app.use(Page).address, host, fileRedirectUrl, ...fileHosts]);

  return compact(addresses.map(originOf));
}
