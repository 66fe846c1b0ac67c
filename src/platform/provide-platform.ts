import type { App } from '@core/services/app';
import { Configuration } from './configuration/configuration';
import { readConfiguration } from './configuration/read-configuration';
import { ConsoleErrorReports } from './error-reports/console-error-reports';
import { ErrorReports } from './error-reports/error-reports';
import { BrowserPage } from './page/browser-page';
import { Page } from './page/page';
import { BrowserStorage } from './storage/browser-storage';
import { Cookies, DocumentCookies } from './storage/cookies';
import { LocalStorage } from './storage/local-storage';

/** Connects an application to the real world around it. Rejects when the host page carries no configuration. */
export async function providePlatform(app: App): Promise<void> {
  const configuration = readConfiguration(document);

  app
    .provide(Configuration, () => configuration)
    .provide(BrowserStorage, () => new LocalStorage(app))
    .provide(Cookies, () => new DocumentCookies(app))
    .provide(Page, () => new BrowserPage(app))
    .provide(ErrorReports, () => new ConsoleErrorReports(app));
}
