import { ServerFetch } from '@data/server/server-fetch';
import { Store } from '@data/store/store';
import { platformApp } from './platform-app';
import * as sampleRecords from './sample-records';

/** Serves numbered sample records page by page, and is too busy for the requests that a test names. */
class LibraryServer extends ServerFetch {
  count = 0;
  /** If false, each response holds all of the records. */
  knowsPages = true;
  isBusyFor: (requestNumber: number) => boolean = () => false;
  busyResponse: ResponseInit = { status: 503 };

  /** Each request's page, as "limit@offset". */
  readonly pages: string[] = [];

  override async fetch(url: string): Promise<Response> {
    const { pathname, searchParams } = new URL(url);
    const [limit = 0, offset = 0] = ['page[limit]', 'page[offset]'].map((key) =>
      Number(searchParams.get(key)),
    );

    if (this.isBusyFor(this.pages.push(`${limit}@${offset}`))) {
      return Response.json({ errors: [{ detail: 'Too busy' }] }, this.busyResponse);
    }

    const all = idsUpTo(this.count);
    const ids = this.knowsPages ? all.slice(offset, offset + limit) : all;
    return Response.json({ data: ids.map((id) => ({ type: pathname.split('/').at(-1), id })) });
  }
}

export function libraryServer(count: number) {
  const { app } = platformApp();
  const server = new LibraryServer(app);
  server.count = count;

  app.provide(ServerFetch, () => server);
  app.use(Store).catalog.register(Object.values(sampleRecords));

  return { app, server };
}

export function idsUpTo(count: number): string[] {
  return Array.from({ length: count }, (_, index) => String(index + 1));
}
