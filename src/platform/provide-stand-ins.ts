import type { App } from '@core/services/app';
import { Configuration, type ConfigurationJson } from './configuration/configuration';
import { ErrorReports } from './error-reports/error-reports';
import { StandInErrorReports } from './error-reports/stand-in-error-reports';
import { LeafletMaps } from './maps/leaflet/leaflet-maps';
import { Maps } from './maps/maps';
import { Internet } from './network/internet';
import { StandInInternet } from './network/stand-in-internet';
import { Page } from './page/page';
import { StandInPage } from './page/stand-in-page';
import { Native } from './shell/native';
import type { SimulatedShell } from './shell/simulated/simulated-shell';
import { StandInWeather } from './weather/stand-in-weather';
import { Weather } from './weather/weather';

export interface StandInOptions {
  configuration?: ConfigurationJson;
  /** The application then runs as if inside this phone shell. */
  shell?: SimulatedShell;
}

export interface StandIns {
  page: StandInPage;
  internet: StandInInternet;
  errorReports: StandInErrorReports;
}

/**
 * Cuts an application off from the world, for tests. Returns the stand-ins, to script and to inspect.
 * @internal
 */
export function provideStandIns(app: App, { configuration, shell }: StandInOptions = {}): StandIns {
  const standIns = {
    page: new StandInPage(app),
    internet: new StandInInternet(app),
    errorReports: new StandInErrorReports(app),
  };

  if (shell) shell.isInFront = () => !standIns.page.isHidden;

  app
    .provide(Configuration, (): Configuration => ({
      host: 'https://server.test',
      environment: 'test',
      APP: { name: 'client', version: '2024.12.12+20c48c5a' },
      ...configuration,
    }))
    .provide(Native, () => new Native(app, shell))
    .provide(Internet, () => standIns.internet)
    .provide(Maps, () => new LeafletMaps(app))
    .provide(Weather, () => new StandInWeather(app))
    .provide(Page, () => standIns.page)
    .provide(ErrorReports, () => standIns.errorReports);

  return standIns;
}
