import { execFileSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import type { IndexHtmlTransformContext, Plugin } from 'vite';
import { givenSettings } from './given-settings.ts';

const VERSION_FILE = 'VERSION.txt';
const START_FILE = 'START.txt';

/** The files that most first screens need, beside the entry with its styles. */
const START_CHUNKS = ['packages', 'perspectives', 'records', 'kit', 'pieces'];

const GOOGLE_MAPS = 'https://maps.googleapis.com https://maps.gstatic.com';

// The server, tiles and attachments may be anywhere, as their addresses are configured without a rebuild. The client
// narrows this to the configured ones before it draws anything: see `security-policy.ts`.
const CONTENT_SECURITY_POLICY = [
  "default-src 'self'",
  `script-src 'self' ${GOOGLE_MAPS}`,
  "style-src 'self' 'unsafe-inline' https://fonts.googleapis.com",
  "font-src 'self' data: https://fonts.gstatic.com",
  'connect-src * data: blob:',
  'img-src * data: blob:',
  'media-src * data: blob:',
  "frame-src 'self' https://*.google.com",
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'self'",
  "form-action 'self'",
].join('; ');

/** The demo company's first branch uses every telematics service. */
const DEMO_VEHICLE_MATCHERS = Object.fromEntries(
  [
    'keepTruckin',
    'digitalFleetTrucks',
    'samsaraVehicles',
    'geotabVehicles',
    'teletracNavmanVehicles',
    'gpsInsightVehicles',
    'verizonRevealVehicles',
    'tennaVehicles',
  ].map((vendor) => [vendor, ['1']]),
);

/** The demo company's first supplier has every firm's ticket export. */
const DEMO_FIRM_SUPPLIERS = { corvane: '1', estrant: '1', pellmar: '1' };

/**
 * Writes the configuration into the host page. A build also gets the security policy, and two files by which an open client
 * learns of a newer one and fetches it.
 */
export function hostPage(): Plugin {
  const version = currentVersion();

  function withSettings(html: string, { server }: IndexHtmlTransformContext): string {
    const given = givenSettings(process.env);
    if (given.host && !/^(https?:\/)?\//i.test(given.host))
      throw new Error(`The server's address needs its scheme, as in "https://${given.host}".`);

    const configuration = {
      environment: server ? 'development' : 'production',
      APP: { name: 'client', version },
      newVersion: server ? undefined : { versionFileName: VERSION_FILE, startFileName: START_FILE },
      ...(given.host ? {} : { vehicleMatchers: DEMO_VEHICLE_MATCHERS, firmSuppliers: DEMO_FIRM_SUPPLIERS }),
      ...given,
    };

    const content = encodeURIComponent(JSON.stringify(configuration));
    const settings = `<meta name="client/config/environment" content="${content}" />`;

    // Hot reload needs an inline script, so development goes without the policy.
    const policy = server
      ? []
      : [`<meta http-equiv="Content-Security-Policy" content="${CONTENT_SECURITY_POLICY}" />`];

    // The charset has to stay within the page's first kilobyte, and the policy before any script. A stylesheet holds up
    // what follows it, which in the head would be the splash too.
    const [stylesheet = ''] = /<link rel="stylesheet"[^>]*>/.exec(html) ?? [];
    return html
      .replace(stylesheet, '')
      .replace('</body>', `  ${stylesheet}\n  </body>`)
      .replace(/<meta charset[^>]*>/, (charset) => [charset, ...policy, settings].join('\n    '));
  }

  return {
    name: 'host-page',

    transformIndexHtml: { order: 'post', handler: withSettings },

    generateBundle(_options, bundle) {
      const startFiles = Object.values(bundle).flatMap((file) => {
        if (file.type === 'asset') return [];
        if (file.isEntry) return [file.fileName, ...(file.viteMetadata?.importedCss ?? [])];
        return START_CHUNKS.includes(file.name) ? [file.fileName] : [];
      });

      this.emitFile({ type: 'asset', fileName: VERSION_FILE, source: version });
      this.emitFile({ type: 'asset', fileName: START_FILE, source: startFiles.join('\n') });
    },
  };
}

/** "2024.12.12+20c48c5a": the day and hash of the commit, or of the build where there is no repository. */
function currentVersion(): string {
  try {
    const options = ['log', '-1', '--date=format:%Y.%m.%d', '--format=%cd+%H'];
    return execFileSync('git', options, { encoding: 'utf8', stdio: 'pipe' }).slice(0, 19);
  } catch {
    return `${new Date().toISOString().slice(0, 10).replaceAll('-', '.')}+${randomBytes(4).toString('hex')}`;
  }
}
