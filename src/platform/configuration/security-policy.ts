import { compact, type Maybe } from '@lib/values/presence';
import type { Configuration } from './configuration';

const POLICY = 'Content-Security-Policy';

const GOOGLE_MAPS = [
  'https://*.googleapis.com',
  'https://*.gstatic.com',
  'https://*.google.com',
  'https://*.googleusercontent.com',
];

/** Stands for every picture while private information is hidden. */
const FAKE_PICTURES = 'https://loremflickr.com';

/**
 * Returns the page's security policy for the given settings. It allows the page itself, the server and the configured services.
 */
export function securityPolicyFor(configuration: Configuration): string {
  const { host, fileRedirectUrl, fileHosts, assetHosts, environment, maps, shortLinks } = configuration;

  const local = ["'self'", 'data:', 'blob:', ...sourceOf(host)];
  const google = maps?.googleKey ? GOOGLE_MAPS : [];
  // Only the configuration can say where the server keeps its files. Without that, pictures may come from any secure address.
  const stores = [fileRedirectUrl, ...(fileHosts ?? [])].flatMap(sourceOf);
  const files = [...stores, fileHosts ? FAKE_PICTURES : 'https:'];
  const services = compact([
    configuration.rollbarAccessToken && 'https://api.rollbar.com',
    configuration.googleTranslateKey && 'https://translation.googleapis.com',
    configuration['open-weather-map'] && 'https://pro.openweathermap.org',
  ]);

  return Object.entries({
    'script-src': ["'self'", ...google],
    'connect-src': [...local, ...google, ...services, ...stores, ...sourceOf(shortLinks?.storeUrl)],
    'img-src': [
      ...local,
      ...google,
      ...files,
      ...sourceOf(maps?.tileUrl),
      ...sourceOf(assetHosts?.[environment]),
    ],
    'media-src': [...local, ...files],
    'frame-src': ["'self'", ...google],
    // A large workbook is packed by workers that have no file of their own.
    'worker-src': ["'self'", 'blob:'],
  })
    .map(([directive, sources]) => `${directive} ${sources.join(' ')}`)
    .join('; ');
}

/**
 * Narrows the host page's own policy, which is written before the settings are known: they can be changed without a
 * build. A page without a policy, as in development, stays without.
 */
export function narrowSecurityPolicy(page: Document, configuration: Configuration): void {
  if (!page.querySelector(`meta[http-equiv="${POLICY}"]`)) return;

  const meta = page.createElement('meta');
  meta.httpEquiv = POLICY;
  meta.content = securityPolicyFor(configuration);
  page.head.append(meta);
}

/** The origin of an address. A name that varies, as in "https://{s}.tiles.com/{z}", becomes a star. */
function sourceOf(address: Maybe<string>): string[] {
  const [origin] = /^https?:\/\/[^/?#;,\s]+/i.exec(address ?? '') ?? [];
  return origin ? [origin.replace(/(?<=\/\/).*\}[^.]*/, '*')] : [];
}
