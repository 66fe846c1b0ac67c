import type { App } from '@core/services/app';
import { Configuration } from './configuration/configuration';
import { readConfiguration } from './configuration/read-configuration';
import { ConsoleErrorReports } from './error-reports/console-error-reports';
import { CrashLog } from './error-reports/crash-log';
import { ErrorReports } from './error-reports/error-reports';
import { reportUncaughtErrors } from './error-reports/report-uncaught-errors';
import { RollbarErrorReports } from './error-reports/rollbar-error-reports';
import { BrowserIdleDetector, IdleDetector } from './idle/idle-detector';
import { GoogleMaps } from './maps/google/google-maps';
import { LeafletMaps } from './maps/leaflet/leaflet-maps';
import { Maps } from './maps/maps';
import { BrowserInternet } from './network/browser-internet';
import { Internet } from './network/internet';
import { NetworkStatus } from './network/network-status';
import { BrowserPage } from './page/browser-page';
import { Page } from './page/page';
import { findShell } from './shell/find-shell';
import { Native } from './shell/native';
import { BrowserSoundPlayer, SoundPlayer } from './sounds/sound-player';
import { BrowserStorage } from './storage/browser-storage';
import { Cookies, DocumentCookies } from './storage/cookies';
import { LocalStorage } from './storage/local-storage';
import { CloudTranslator } from './translation/cloud-translator';
import { Translator } from './translation/translator';
import { OpenWeatherMap } from './weather/open-weather-map';
import { StandInWeather } from './weather/stand-in-weather';
import { Weather } from './weather/weather';

/** Connects an application to the browser or phone and to outside services. Fails if the host page contains no settings. */
export async function providePlatform(app: App): Promise<void> {
  const configuration = readConfiguration(document);

  app
    .provide(Configuration, () => configuration)
    .provide(BrowserStorage, () => new LocalStorage(app))
    .provide(Cookies, () => new DocumentCookies(app))
    .provide(Page, () => new BrowserPage(app))
    .provide(Internet, () => new BrowserInternet(app))
    .provide(SoundPlayer, () => new BrowserSoundPlayer(app))
    .provide(IdleDetector, () => new BrowserIdleDetector(app));

  provideOutsideServices(app, configuration);

  const shell = await findShell(app);
  app.provide(Native, () => new Native(app, shell));

  // These services must listen from the start, so create them now.
  app.use(NetworkStatus);
  app.use(CrashLog);
  if (configuration.rollbarAccessToken) reportUncaughtErrors(app.use(ErrorReports));
}

/** Uses each outside service whose key is configured. The others keep their local replacements. */
function provideOutsideServices(app: App, configuration: Configuration): void {
  const Reports = configuration.rollbarAccessToken ? RollbarErrorReports : ConsoleErrorReports;
  const Translations = configuration.googleTranslateKey ? CloudTranslator : Translator;
  const MapProvider = configuration.maps?.googleKey ? GoogleMaps : LeafletMaps;
  const Forecasts = configuration['open-weather-map'] ? OpenWeatherMap : StandInWeather;

  app
    .provide(ErrorReports, () => new Reports(app))
    .provide(Translator, () => new Translations(app))
    .provide(Maps, () => new MapProvider(app))
    .provide(Weather, () => new Forecasts(app));
}
