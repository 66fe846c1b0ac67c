import { ServerFetch } from '@data/server/server-fetch';
import { Holdings, type Read } from '@data/store/holdings';
import { Store } from '@data/store/store';
import { AccessToken } from '@platform/access-token/access-token';
import { platformApp, settled } from './platform-app';
import * as sampleRecords from './sample-records';

/** A request that waits for the test to respond. */
export interface ScriptedRequest {
  /** Method and decoded address: "GET https://server.test/v1/books?page[limit]=5". */
  line: string;
  init: RequestInit;
  body: unknown;
  /** Text goes out as it is, anything else as JSON. Resolves when the client has dealt with it. */
  respond(body?: unknown, status?: number): Promise<void>;
  drop(): Promise<void>;
}

class ScriptedFetch extends ServerFetch {
  readonly requests: ScriptedRequest[] = [];

  override fetch(url: string, init: RequestInit): Promise<Response> {
    return new Promise((resolve, reject) => {
      this.requests.push({
        line: `${init.method} ${decodeURIComponent(url)}`,
        init,
        body: typeof init.body === 'string' ? JSON.parse(init.body) : undefined,

        respond(body = '', status = 200) {
          resolve(new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }));
          return settled();
        },
        drop() {
          reject(new TypeError('Failed to fetch'));
          return settled();
        },
      });
    });
  }
}

/** Skips the read before each save, so that a test need not respond to it. */
class HastyHoldings extends Holdings {
  override read(read: Read): ReturnType<Holdings['read']> {
    if (!read.isUrgent) return super.read(read);
    return Promise.resolve(Object.assign([], { meta: {}, hasNextPage: false }));
  }
}

/** A store whose server is the test itself, for asserting literal requests and for responses in any order. */
export function scriptedStore(
  recordTypes: Iterable<unknown> = Object.values(sampleRecords),
  { readsBeforeSaves = false } = {},
) {
  const { app } = platformApp();
  const server = new ScriptedFetch(app);
  app.provide(ServerFetch, () => server).use(AccessToken).value = 'secret';

  if (!readsBeforeSaves) app.provide(Holdings, () => new HastyHoldings(app));

  const store = app.use(Store);
  store.catalog.register(recordTypes);

  /** Takes the oldest request that has not been taken yet. */
  async function nextRequest(): Promise<ScriptedRequest> {
    await settled();
    const request = server.requests.shift();
    if (!request) throw new Error('No request was sent');
    return request;
  }

  return { app, store, requests: server.requests, nextRequest };
}
