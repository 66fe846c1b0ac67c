import { TrieRouter } from 'hono/router/trie-router';
import type { Company } from '../engine/company';
import type { Context } from '../engine/context';
import { DocumentWriter } from '../json-api/document-writer';
import type { Query } from '../json-api/query';
import { ResourceRequest } from '../json-api/resource-request';
import { documentResponse } from '../json-api/responses';

type Params = Readonly<Record<string, string>>;

interface Route {
  isPublic: (params: Params) => boolean;
  respond: (call: { params: Params; query: Query; body: unknown; context: Context }) => Response;
}

const GENERIC_ROUTES = [
  ['GET', '/v1/:type', 'list'],
  ['POST', '/v1/:type', 'create'],
  ['GET', '/v1/:type/:id', 'show'],
  ['PATCH', '/v1/:type/:id', 'update'],
  ['DELETE', '/v1/:type/:id', 'destroy'],
  ['GET', '/v1/:type/:id/:relationship', 'related'],
  ['PATCH', '/v1/:type/:id/relationships/:relationship', 'relink'],
] as const;

/** The domains' endpoints, then the generic addresses. The first match serves a request. */
export function routesOf({ db, rules, endpoints }: Company): TrieRouter<Route> {
  const router = new TrieRouter<Route>();

  for (const { method, path, respond, isPublic } of endpoints) {
    router.add(method, path, {
      isPublic: () => isPublic,
      respond({ params, query, body, context }) {
        const respondWith: Parameters<typeof respond>[0]['respondWith'] = (data, meta) => {
          const writer = new DocumentWriter(query, rules, context);
          const [first] = [data ?? []].flat();
          if (first) writer.checkIncludes(first.type);
          return documentResponse(writer.write(data, meta));
        };

        // A spread would read `user`, and so refuse a public request.
        return respond(Object.assign(context, { params, body, respondWith }));
      },
    });
  }

  for (const [method, path, action] of GENERIC_ROUTES) {
    router.add(method, path, {
      isPublic({ type = '' }) {
        const found = action === 'create' ? db.schema.find(type) : undefined;
        return found !== undefined && rules.of(found).all.some((entry) => entry.isPublic);
      },
      respond: ({ params, query, body, context }) =>
        new ResourceRequest(params, query, rules, context)[action](body),
    });
  }

  return router;
}
