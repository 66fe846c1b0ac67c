import { compact, type Maybe } from '@lib/values/presence';
import type { Configuration } from './configuration';

const POLICY = 'Content-Security-Policy';

const GOOGLE_MAPS = [
  'https://*.googleapis.com',
  'https://*.gstatic.com',
  'https://*.google.com',
  'https://*.googleusercontent.com',
];

/** While private information is hidden, all pictures come from here. */
const FAKE_PICTURES = 'https://loremflickr.com';

/**
 * Returns the page's security policy for the given settings. It allows the page itself, the server and the configured services.
 */
export function securityPolicyFor(configuration: Configuration): string {
  const { host, fileRedirectUrl, fileHosts, assetHosts, environment, maps, shortLinks } = configuration;

  const local = ["'self'", 'data:', 'blob:', ...sourceOf(host)];
  const google = maps?.googleKey ? GOOGLE_MAPS : [];
  // Only the configuration tells where the server keeps its files. Without it, allow pictures from any https address.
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
    // The library that writes large workbooks creates its workers from text, not from a file.
    'worker-src': ["'self'", 'blob:'],
  })
    .map(([directive, sources]) => `${directive} ${sources.join(' ')}`)
    .join('; ');
}

/**
 * Adds a stricter policy to the host page. The page's own policy is written at build time, when the settings are not known. In
 * development the page has none, and this adds none.
 */
export function narrowSecurityPolicy(page: Document, configuration: Configuration): void {
  if (!page.querySelector(`meta[http-equiv="${POLICY}"]`)) return;

  const meta = page.createElement('meta');
  meta.httpEquiv = POLICY;
  meta.content = securityPolicyFor(configuration);
  page.head.append(meta);
}

/**
 * Returns the origin of an address. A part that varies becomes a star: "https://{s}.tiles.com/{z}" gives "https://*.tiles.com".
 */
function sourceOf(address: Maybe<string>): string[] {
  const [origin] = /^https?:\/\/[^/?#;,\s]+/i.exec(address ?? '') ?? [];
  return origin ? [origin.replace(/(?<=\/\/).*\}[^.]*/, '*')] : [];
}
