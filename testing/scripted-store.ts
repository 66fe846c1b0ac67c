import type { Field } from '@core/store/record-schema';
import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import { ServerFetch } from '@data/server/server-fetch';
import { RecordSaver } from '@data/store/record-saver';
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

/** Reads a record again before a save only for lists that are saved by their parts. So most tests need not respond to that read. */
class HastySaver extends RecordSaver {
  protected override *readAgain(record: BaseModel, fields: readonly Field[]): Flow {
    const isByParts = ({ kind, declared }: Field) => kind === 'hasMany' || 'merge' in declared;
    if (fields.some(isByParts)) yield* super.readAgain(record, fields);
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

  if (!readsBeforeSaves) app.provide(RecordSaver, () => new HastySaver(app));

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
