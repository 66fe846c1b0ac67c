import type { App } from '@core/services/app';
import { Configuration, type ConfigurationJson } from './configuration/configuration';
import { ErrorReports } from './error-reports/error-reports';
import { StandInErrorReports } from './error-reports/stand-in-error-reports';
import { Page } from './page/page';
import { StandInPage } from './page/stand-in-page';
import { Native } from './shell/native';
import type { PhoneShell } from './shell/phone-shell';

export interface StandInOptions {
  configuration?: ConfigurationJson;
  /** Runs the application as if inside this phone shell. */
  shell?: PhoneShell;
}

export interface StandIns {
  page: StandInPage;
  errorReports: StandInErrorReports;
}

/** Cuts an application off from the world, for tests. Answers the stand-ins, to script and to inspect. */
export function provideStandIns(app: App, { configuration, shell }: StandInOptions = {}): StandIns {
  const standIns = {
    page: new StandInPage(app),
    errorReports: new StandInErrorReports(app),
  };

  app
    .provide(Configuration, (): Configuration => ({
      host: 'https://server.test',
      environment: 'test',
      APP: { name: 'client', version: '2024.12.12+20c48c5a' },
      ...configuration,
    }))
    .provide(Native, () => new Native(app, shell))
    .provide(Page, () => standIns.page)
    .provide(ErrorReports, () => standIns.errorReports);

  return standIns;
}
