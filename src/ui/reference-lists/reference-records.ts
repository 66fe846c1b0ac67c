import type { RouteMember } from '@core/router/route-member';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { sortBy, sortByCharacterCode } from '@lib/lists/sort-by';
import { nameOf, type ReferenceList } from './reference-list';

export function* loadWholeList(list: ReferenceList, route: RouteMember): Flow<readonly BaseModel[]> {
  if (list.load) return yield* list.load(route);

  return yield* route.use(QueryAll).perform(list.type, {
    ...list.query,
    filter: list.scope?.(route).filter,
  });
}

/** Returns the saved records of a list without pages. A record that is added or deleted anywhere shows at once. */
export function heldRecords(list: ReferenceList, route: RouteMember): readonly BaseModel[] {
  const common = Object.entries(list.scope?.(route).values ?? {});
  const held: readonly BaseModel[] = route.use(Store).peekAll(list.type);
  const name = (record: BaseModel) => nameOf(record, list);

  const records = held.filter(
    (record) =>
      !record.isNew &&
      !record.isDestroyed &&
      common.every(([key, value]) => Reflect.get(record, key) === value),
  );

  return list.isOrderExact ? sortByCharacterCode(records, name) : sortBy(records, list.orderBy ?? name);
}

export function createRecord(list: ReferenceList, route: RouteMember): BaseModel {
  const values = { ...list.scope?.(route).values, ...list.start?.(route) };

  return Object.assign<BaseModel, unknown>(route.use(Store).create(list.type), values);
}
