import { readFile } from 'node:fs/promises';
import type { RequestListener } from 'node:http';
import { join } from 'node:path';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { ConfigurationJson } from '@platform/configuration/configuration';
import { CONFIGURATION_META_NAME } from '@platform/configuration/read-configuration';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import type { DemoServer } from './demo-server';
import { DroppedConnection } from './faults';

// The name of an asset changes with its content, so browsers can keep it for ever.
const KEEP_FOR_EVER = 'public, max-age=31536000, immutable';
const ASK_EACH_TIME = 'no-cache';

const LOOPBACK_ORIGIN = /^https?:\/\/(localhost|127\.0\.0\.1)(:\d+)?$/;

export interface Site {
  /** A build of the client. */
  clientFolder?: string;
  /** Settings that replace those in the client's host page. */
  configuration?: ConfigurationJson;
  /** Responds to requests for anything but a file of the client. */
  demo?: Pick<DemoServer, 'fetch'>;
}

export function requestListener({ clientFolder, configuration, demo }: Site): RequestListener {
  const site = new Hono<{ Bindings: HttpBindings }>();
  site.use(compress());

  if (clientFolder) {
    // Sent as a header, because browsers ignore this one rule in the page's own policy.
    site.use(async (context, next) => {
      context.header('content-security-policy', "frame-ancestors 'self'");
      await next();
    });
    site.get('/', async ({ html }) => {
      const hostPage = await readFile(join(clientFolder, 'index.html'), 'utf8');
      return html(withConfiguration(hostPage, configuration), 200, { 'cache-control': ASK_EACH_TIME });
    });
    site.get(
      '*',
      serveStatic({
        root: clientFolder,
        onFound: (_path, { req, header }) =>
          header('cache-control', req.path.startsWith('/assets/') ? KEEP_FOR_EVER : ASK_EACH_TIME),
      }),
    );
  }

  if (demo) {
    // Lets a build on another port of this computer use the demo.
    site.use(
      cors({
        origin: (origin) => (LOOPBACK_ORIGIN.test(origin) ? origin : null),
        credentials: true,
        exposeHeaders: ['Date', 'Retry-After'],
      }),
    );

    site.all('*', async ({ req, env: { outgoing } }) => {
      try {
        return await demo.fetch(req.raw);
      } catch (failure) {
        if (!(failure instanceof DroppedConnection)) throw failure;

        // Closes the connection in mid-response. If no byte had arrived, the browser would silently repeat the request.
        outgoing.writeHead(200, { 'content-length': 100 }).write('{', () => outgoing.destroy());
        return RESPONSE_ALREADY_SENT;
      }
    });
  }

  return getRequestListener(site.fetch, { overrideGlobalObjects: false });
}

function withConfiguration(hostPage: string, configuration: ConfigurationJson = {}): string {
  const setting = new RegExp(`(?<=name="${CONFIGURATION_META_NAME}" content=")[^"]*`);

  return hostPage.replace(setting, (content) =>
    encodeURIComponent(JSON.stringify({ ...JSON.parse(decodeURIComponent(content)), ...configuration })),
  );
}
