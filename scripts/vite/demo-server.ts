import type { RequestListener } from 'node:http';
import type { Plugin } from 'vite';
import { givenSettings } from './given-settings.ts';

/** In development, serves what Vite does not. A change to a record or a domain seeds the company afresh. */
export function demoServer(): Plugin {
  return {
    name: 'demo-server',
    apply: (_config, { command }) => command === 'serve' && !givenSettings(process.env).host,

    configureServer: (vite) => () => {
      vite.middlewares.use((request, response, next) => {
        if (request.url?.split('?')[0]?.endsWith('.html')) return next();

        vite
          .ssrLoadModule('/demo/development.ts')
          .then((loaded) => (loaded.listener as RequestListener)(request, response))
          .catch(next);
      });
    },
  };
}
