import { Service } from '@core/services/service';
import { wireTypeOf } from '@core/store/names';
import type { Meta } from '@core/store/resource-data';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise } from '@core/tasks/waits';
import { dividedByIds } from '../loading/long-filters';
import { orIfRefused } from '../loading/or-if-refused';
import { Masking } from '../masking/masking';
import { collectByIds } from '../paging/collect-by-ids';
import { collectPages } from '../paging/collect-pages';
import { type Page, pageOf } from '../paging/page';
import { namesNextPage, type WireDocument, type WireResource } from '../server/document';
import { metaQuery } from '../server/meta-query';
import type { Query } from '../server/query';
import { Server, resourcePath } from '../server/server';

const PAGE_LIMIT = 100;

type MetaKeys = string | readonly string[];

/** Sends small requests that store no records. `type` is the name of a record type. */
export class Fetch extends Service {
  /** Sends a request to any path: `get(resourcePath('invoices'), query)`. */
  get(path: string, query?: Query): Run<WireDocument> {
    return fromPromise((signal) => this.use(Server).document({ path, query, signal }), this);
  }

  /** Returns the value of one key: "can_delete", or "can_delete,-default". Undefined if this user may not see the record. */
  meta(type: string, id: string, keys: string): Run<unknown> {
    const key = keys.split(',').find((each) => !each.startsWith('-')) ?? '';

    return spawn(this, function* () {
      return (yield* this.severalMeta(type, id, keys))?.[key];
    });
  }

  /** Returns undefined if this user may not see the record. */
  severalMeta(type: string, id: string, keys: MetaKeys): Run<Meta | undefined> {
    return spawn(this, function* () {
      const load = this.get(resourcePath(wireTypeOf(type), id), metaOnly(type, keys));
      const found = yield* orIfRefused(load, undefined);

      return found && this.use(Masking).shownMeta({ ...resourcesOf(found.data)[0]?.meta, ...found.meta });
    });
  }

  /** Whether the user has one right for this record, such as `current_user_can_submit`. */
  isGranted(type: string, id: string, right: `current_user_${string}`): Run<boolean> {
    return spawn(this, function* () {
      return Boolean(yield* this.meta(type, id, right));
    });
  }

  metaForCollection(type: string, ids: readonly string[], keys: MetaKeys): Run<{ id: string; meta: Meta }[]> {
    return spawn(this, function* () {
      const resources = yield* collectByIds(ids, (id, page) =>
        this.list(type, { filter: { id }, ...metaOnly(type, keys), page }),
      );

      return resources.map(({ id, meta = {} }) => ({ id, meta: this.use(Masking).shownMeta(meta) }));
    });
  }

  /** Returns a type's option lists. The server sends them with every list of the type, also with an empty one. */
  topMeta(type: string): Run<Meta> {
    return spawn(this, function* () {
      return (yield* this.get(resourcePath(wireTypeOf(type)), { filter: { id: '-1' } })).meta ?? {};
    });
  }

  /** Returns one attribute as the server sent it. `name` is its dasherised name. */
  attribute(type: string, id: string, name: string): Run<unknown> {
    return spawn(this, function* () {
      const { data } = yield* this.get(resourcePath(wireTypeOf(type), id), {
        fields: { [wireTypeOf(type)]: name },
      });

      return resourcesOf(data)[0]?.attributes?.[name];
    });
  }

  idsForFilter(type: string, filter: object): Run<string[]> {
    return spawn(this, function* () {
      const ids = new Set<string>();

      for (const query of dividedByIds({ filter, ...idOnly(type) })) {
        const found = yield* collectPages(PAGE_LIMIT, (page) => this.idsOfPage(type, { ...query, page }));
        found.forEach((id) => ids.add(id));
      }

      return [...ids];
    });
  }

  private *idsOfPage(type: string, query: Query): Flow<Page<string>> {
    const page = yield* this.list(type, query);

    return pageOf(
      page.map(({ id }) => id),
      page.hasNextPage === true,
    );
  }

  private *list(type: string, query: Query): Flow<Page<WireResource>> {
    const document = yield* this.get(resourcePath(wireTypeOf(type)), query);

    return pageOf(resourcesOf(document.data), namesNextPage(document));
  }
}

function idOnly(type: string): Query {
  return { fields: { [wireTypeOf(type)]: 'id' } };
}

function metaOnly(type: string, keys: MetaKeys): Query {
  return { ...idOnly(type), meta: metaQuery(type.slice(type.lastIndexOf('.') + 1), keys) };
}

function resourcesOf(data: WireDocument['data']): WireResource[] {
  return data ? [data].flat() : [];
}
