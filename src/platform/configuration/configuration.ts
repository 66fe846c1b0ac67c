export type Environment =
  | 'production'
  | 'staging'
  | 'beta'
  | 'app-store-production'
  | 'app-store-staging'
  | 'development'
  | 'test';

export interface NewVersionSettings {
  /** By default, the application's own version. */
  currentVersion?: string;
  versionFileName: string;
  /** The name of a file that lists the first files of a newer client. They are loaded before the user reloads the page. */
  startFileName?: string;
  firstCheckInterval?: number;
  updateInterval?: number;
}

export interface MapSettings {
  /** With this key, Google Maps shows the maps. */
  googleKey?: string;
  googleMapId?: string;
  /** The id for maps without the names of places. */
  googlePlainMapId?: string;
  /** The address of the map tiles, with `{z}`, `{x}` and `{y}`. Used without a Google key. */
  tileUrl?: string;
  tileAttribution?: string;
}

export interface ShortLinkSettings {
  /** The base address of the store for short links. Each of its objects redirects to a screen. */
  storeUrl: string;
  /** The host name of the production client. The other clients have "staging-" or "beta-" before it. */
  clientHost: string;
  /** The service's domain. Its servers are called `server`, `server-staging` and so on. */
  domain: string;
}

/** The firms that need their own layout when tickets are exported. */
export type Firm = 'corvane' | 'estrant' | 'pellmar';

/** The settings of this deployment. If an outside service has no key, a local replacement is used. */
export abstract class Configuration {
  /** The base address of the server, without a slash at the end. */
  abstract readonly host: string;
  abstract readonly environment: Environment;
  abstract readonly APP: { name: string; version: string };

  /** Without these settings the client does not look for newer versions. */
  abstract readonly newVersion?: NewVersionSettings;

  /** The address of the page icons for each environment, with a slash at the end. */
  abstract readonly assetHosts?: Partial<Record<Environment, string>>;
  /** The public web site. */
  abstract readonly marketingUrl?: string;
  /** The place at the start of a press release, such as "Chicago, IL". */
  abstract readonly pressReleaseLocation?: string;
  /** The e-mail address for users who need help. */
  abstract readonly supportEmail?: string;
  /** The public address of this client, for links that leave the phone shell. */
  abstract readonly webClientUrl?: string;
  /** The base address that redirects to file attachments. */
  abstract readonly fileRedirectUrl?: string;
  /**
   * The addresses of the stores to which `fileRedirectUrl` redirects. With this setting, pictures and
   * sounds load from no other place.
   */
  abstract readonly fileHosts?: readonly string[];
  /** The domain of the server's session cookies, with a dot at the start. */
  abstract readonly cookieDomain?: string;

  /** The client's colours, by name and shade. */
  abstract readonly tailwindColors?: Record<string, string | Record<string, string>>;

  /** The ids of the branches that may use each telematics service: `{ geotabVehicles: ['1'] }`. */
  abstract readonly vehicleMatchers?: Readonly<Record<string, readonly string[]>>;
  /** The id of each firm's own material supplier. */
  abstract readonly firmSuppliers?: Readonly<Partial<Record<Firm, string>>>;

  abstract readonly shortLinks?: ShortLinkSettings;
  abstract readonly maps?: MapSettings;
  abstract readonly rollbarAccessToken?: string;
  abstract readonly googleTranslateKey?: string;
  abstract readonly 'open-weather-map'?: string;
}

/** The settings as the host page contains them. */
export type ConfigurationJson = Partial<Configuration>;
