export type Environment =
  | 'production'
  | 'staging'
  | 'beta'
  | 'app-store-production'
  | 'app-store-staging'
  | 'development'
  | 'test';

export interface NewVersionSettings {
  /** The application's own version when not given. */
  currentVersion?: string;
  versionFileName: string;
  /** The list of files that the client starts with, to fetch a newer one ahead. */
  startFileName?: string;
  firstCheckInterval?: number;
  updateInterval?: number;
}

export interface MapSettings {
  /** Google Maps draws the maps when this is given. */
  googleKey?: string;
  googleMapId?: string;
  /** Tile address with `{z}`, `{x}` and `{y}`, for maps without a Google key. */
  tileUrl?: string;
  tileAttribution?: string;
}

export interface ShortLinkSettings {
  /** Base address of the store whose objects redirect. */
  storeUrl: string;
  /** The production client's host name; the others put "staging-" or "beta-" before it. */
  clientHost: string;
  /** The service's domain, under which the servers are `server`, `server-staging` and so on. */
  domain: string;
}

/** The firms whose tickets are exported in layouts of their own. */
export type Firm = 'corvane' | 'estrant' | 'pellmar';

/** The deployment's settings. An outside service whose key is missing is replaced by a local stand-in. */
export abstract class Configuration {
  /** Base address of the server, without a trailing slash. */
  abstract readonly host: string;
  abstract readonly environment: Environment;
  abstract readonly APP: { name: string; version: string };

  /** Without these settings the client does not look for newer versions. */
  abstract readonly newVersion?: NewVersionSettings;

  /** The address of the page icons for each environment, with a slash at the end. */
  abstract readonly assetHosts?: Partial<Record<Environment, string>>;
  /** The public web site. */
  abstract readonly marketingUrl?: string;
  /** The place with which a press release's dateline starts: a city, a comma and a state code. */
  abstract readonly pressReleaseLocation?: string;
  /** The e-mail address for users who need help. */
  abstract readonly supportEmail?: string;
  /** The public address of this client, for links that leave the phone shell. */
  abstract readonly webClientUrl?: string;
  /** Base address of the endpoint that redirects to file attachments. */
  abstract readonly fileRedirectUrl?: string;
  /** Addresses of the stores to which that endpoint redirects. Given, no pictures or sounds load from anywhere else. */
  abstract readonly fileHosts?: readonly string[];
  /** The domain of the server's session cookies, with its leading dot. */
  abstract readonly cookieDomain?: string;

  /** Colours by name and shade. */
  abstract readonly tailwindColors?: Record<string, string | Record<string, string>>;

  /** To which branches, by id, each telematics service is open: `{ geotabVehicles: ['1'] }`. */
  abstract readonly vehicleMatchers?: Readonly<Record<string, readonly string[]>>;
  /** The id of each firm's material supplier. */
  abstract readonly firmSuppliers?: Readonly<Partial<Record<Firm, string>>>;

  abstract readonly shortLinks?: ShortLinkSettings;
  abstract readonly maps?: MapSettings;
  abstract readonly rollbarAccessToken?: string;
  abstract readonly googleTranslateKey?: string;
  abstract readonly 'open-weather-map'?: string;
}

/** The settings as the host page carries them. */
export type ConfigurationJson = Partial<Configuration>;
