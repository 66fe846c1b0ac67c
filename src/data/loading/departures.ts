import { isRefusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { type Departure, pointsAt } from '@core/store/departure';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { NODE } from '@core/store/store-record';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { Clock } from '@platform/clock/clock';
import { when } from 'mobx';
import { collectByIds } from '../paging/collect-by-ids';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { resourcePath } from '../server/server';
import { Holdings } from '../store/holdings';
import { listedValues, requestedIds } from './long-filters';
import { orIfFailed } from './or-if-refused';
import { type QueryScope, scopeOf } from './query-scope';

/** Beyond this, the results that were used longest ago are forgotten. */
const MAX_REMEMBERED_RESULTS = 500;

/**
 * How long a contradiction between two records is left alone. Example: a branch's list lacks a trucker, but the trucker still names
 * the branch. The trucker is not read again for ten minutes.
 */
const CONTRADICTION_PAUSE_MS = 10 * 60_000;

interface RememberedResult {
  /** For each record's id, the `key` of the query that returned it last. */
  keysById: Map<string, string>;
  /** When the last load began, as a moment of the store's `WriteHistory`. */
  moment: number;
  /** When a record was last read that seems to belong to the list, although the list lacks it. */
  readAt: WeakMap<RecordNode, number>;
}

/** Compares a finished load with earlier ones. `isCut`: the server has more records than were asked for. */
export type Settle = (records: readonly BaseModel[], options?: { isCut?: boolean }) => Flow;

/**
 * Removes records from the store that the server no longer has. A response only adds to the store, so without this
 * a record that a colleague has deleted would stay on screen.
 *
 * Example: a list returned the tickets 1, 2 and 3, and now returns 1 and 2. So this reads ticket 3 by its id. If it was
 * deleted, it leaves the store. If it was moved or edited, its new values arrive, and screens filter it out themselves.
 * While nothing is missing from a list, this sends no request.
 */
export class Departures extends Service {
  readonly #holdings = this.use(Holdings);
  readonly #resultsByGroup = new Map<string, RememberedResult>();
  readonly #listedOnce = new WeakSet<RecordNode>();
  /** Records that the server has returned by themselves: to a read by id, or to a save. */
  readonly #foundOnce = new WeakSet<RecordNode>();
  readonly #typesWithoutIdFilter = new Set<string>();
  /** When an owner and a member last contradicted each other. */
  readonly #contradictions = new WeakMap<RecordNode, WeakMap<RecordNode, number>>();

  /**
   * Call before a request goes out, and call the result with the records that it returns. They are remembered page by
   * page, because they show on screen even if the rest of the load is cancelled.
   */
  expect(type: string, query: Query): (records: readonly BaseModel[]) => void {
    const { moment } = this.#holdings.cache.history;

    return (records) => {
      for (const record of records) this.#listedOnce.add(record[NODE]);
      const { groupKey, key } = scopeOf(this.#holdings.catalog.schema(type), query);
      const { keysById } = this.#rememberedResult(groupKey, moment);
      for (const { id } of records) keysById.set(id, key);
    };
  }

  /** Call before a load begins, and call the result once all its pages have arrived. */
  follow(type: string, query: Query): Settle {
    const { moment } = this.#holdings.cache.history;
    const settle = this.#settle.bind(this);

    return (records, { isCut = false } = {}) => settle(type, query, { records, isCut, moment });
  }

  /** Takes the members that are missing from a to-many since its owner was reloaded, and reads them in the background. */
  notice(departures: readonly Departure[]): void {
    const due = departures.filter(({ member, owner }) => {
      const seenAt = this.#contradictions.get(owner)?.get(member);
      return seenAt === undefined || this.#now - seenAt >= CONTRADICTION_PAUSE_MS;
    });
    if (due.length > 0) this.#noticeTask.start(due);
  }

  /** Reloads these records, and removes those that were deleted. It is for records that no list reloads (see `FetchTimes`). */
  *renew(nodes: readonly RecordNode[]): Flow {
    for (const [type, some] of groupToMap(nodes, ({ schema }) => schema.name)) {
      const ids = some.map(({ id }) => id);
      yield* this.#reload(type, ids, undefined);
    }
  }

  readonly #noticeTask = task(
    this,
    { policy: 'enqueue' },
    function* (departures: readonly Departure[]): Flow {
      for (const [type, some] of groupToMap(departures, ({ member }) => member.schema.name)) {
        const ids = some.map(({ member }) => member.id);
        const undecidedIds = yield* this.#reload(type, ids, undefined);

        for (const { member, owner } of some) {
          if (undecidedIds.includes(member.id) || !member.record || !pointsAt(member, owner)) continue;

          const seenAt = this.#contradictions.get(owner) ?? new WeakMap<RecordNode, number>();
          this.#contradictions.set(owner, seenAt.set(member, this.#now));
        }
      }
    },
  );

  *#settle(
    type: string,
    query: Query,
    { records, isCut, moment }: { records: readonly BaseModel[]; isCut: boolean; moment: number },
  ): Flow {
    const { cache, catalog } = this.#holdings;
    const schema = catalog.schema(type);
    const scope = scopeOf(schema, query);
    const { groupKey, key, returnsOnlyChanges, excludedIds, matchesIds } = scope;
    if (query.page?.offset || returnsOnlyChanges) return;

    const result = this.#rememberedResult(groupKey, moment);

    // A record that was created here belongs to the list too, although no response to it has returned the record.
    const types = [schema, ...catalog.twinsOf(schema)];
    for (const node of isCut ? [] : cache.history.savedSince(result.moment))
      if (types.includes(node.schema) && !result.keysById.has(node.id)) result.keysById.set(node.id, '');

    // A query with no filter but ids should return every one of them. `hiddenUnless` may be there too: some types need it
    // for that, as plans need a status to return the abandoned ones.
    const hiddenUnless = this.#hiddenUnless(schema);
    const isOnlyById = Object.entries(query.filter ?? {}).every(
      ([name, value]) =>
        name === 'id' ||
        (name in hiddenUnless &&
          listedValues(hiddenUnless[name]).every((each) => listedValues(value).includes(each))),
    );
    const expectedIds = [...result.keysById.keys(), ...(isOnlyById ? requestedIds(query) : [])].filter(
      (id) => {
        const record = cache.peek(type, id);
        return record && (result.keysById.get(id) === key || matchesIds(record[NODE]));
      },
    );

    const listedElsewhere = isCut ? [] : this.#listedElsewhere(type, scope, result);

    // Of a cut list, only the part before the last row can be compared. What came after it may be on the next page.
    const ids = records.map(({ id }) => id);
    const end = isCut ? expectedIds.indexOf(ids.at(-1) ?? '') : -1;
    const presentIds = new Set([...ids, ...excludedIds]);
    const missingIds = uniq(
      [...expectedIds.slice(0, end < 0 ? undefined : end), ...listedElsewhere.map(({ id }) => id)].filter(
        (id) => !presentIds.has(id),
      ),
    );

    // Many lists show only after this read, so it gets ten seconds at most. The next load looks at these records again.
    const undecidedIds = yield* orIfFailed(this.#reload(type, missingIds, query.include), missingIds);
    for (const id of missingIds) if (!undecidedIds.includes(id)) result.keysById.delete(id);
    for (const node of listedElsewhere)
      if (missingIds.includes(node.id) && !undecidedIds.includes(node.id)) result.readAt.set(node, this.#now);
    // This load's records come first, in the server's order, so that the next cut list can be compared.
    result.keysById = new Map([...ids.map((id) => [id, key] as const), ...result.keysById]);
    result.moment = moment;
  }

  /**
   * Returns the records that other queries have returned, and that pass this query's filter, too. If this query lacks one of them, it
   * was deleted or changed since. Or the server hides it from this list: then it is read again only after ten minutes.
   */
  #listedElsewhere(type: string, { matches }: QueryScope, { readAt }: RememberedResult): RecordNode[] {
    if (!matches) return [];

    return this.#holdings.cache
      .peekAll(type)
      .map((record) => record[NODE])
      .filter(
        (node) =>
          this.#listedOnce.has(node) &&
          matches(node) &&
          this.#now - (readAt.get(node) ?? -Infinity) >= CONTRADICTION_PAUSE_MS,
      );
  }

  /** Returns what a group's queries have returned. The group moves to the end of the map, so the oldest one comes first. */
  #rememberedResult(groupKey: string, moment: number): RememberedResult {
    const result = this.#resultsByGroup.get(groupKey) ?? {
      keysById: new Map<string, string>(),
      moment,
      readAt: new WeakMap<RecordNode, number>(),
    };
    this.#resultsByGroup.delete(groupKey);
    this.#resultsByGroup.set(groupKey, result);

    const [oldest] = this.#resultsByGroup.keys();
    if (this.#resultsByGroup.size > MAX_REMEMBERED_RESULTS && oldest !== undefined)
      this.#resultsByGroup.delete(oldest);
    return result;
  }

  /**
   * Reads these records by id, and removes the deleted ones from the store. Returns the ids that must be looked at again:
   * the server could not be reached, or the user is editing a deleted record.
   */
  *#reload(type: string, ids: readonly string[], include: Query['include']): Flow<readonly string[]> {
    const { cache, catalog } = this.#holdings;
    const heldIds = ids.filter((id) => cache.peek(type, id));
    const schema = catalog.schema(type);
    if (heldIds.length === 0 || schema.isAbstract || this.#typesWithoutIdFilter.has(type)) return [];

    try {
      const deletedIds = yield* this.#readDeletedIds(schema, heldIds, include);

      return deletedIds.filter((id) => !this.#unloadIdle(type, id));
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      if (!isRefusal(failure)) return heldIds;

      this.#typesWithoutIdFilter.add(type);
      return [];
    }
  }

  /** Reads these records by id, and returns the ids that the server no longer has. */
  *#readDeletedIds(
    schema: RecordSchema,
    ids: readonly string[],
    include: Query['include'],
  ): Flow<readonly string[]> {
    const path = resourcePath(schema.wireType);
    const read = (id: readonly string[], page: Query['page']) => {
      const query = { filter: { ...this.#hiddenUnless(schema), id }, include, page };
      return fromPromise((signal) => this.#holdings.read({ schema, path, query, signal, expects: 'many' }));
    };

    // No retries: the list that found these records missing is waiting, and its next load looks again.
    const records = yield* collectByIds(ids, read, { maxRetries: 0 });
    const foundIds = new Set(records.map(({ id }) => id));
    const deletedIds = ids.filter((id) => !foundIds.has(id));

    // Too many rows mean that the server ignored the ids, or repeated a row. Then nothing is known to be deleted.
    return records.length > ids.length - deletedIds.length ? [] : deletedIds;
  }

  get #now(): number {
    return this.use(Clock).now().getTime();
  }

  #hiddenUnless({ resource }: RecordSchema): Readonly<Record<string, string>> {
    return this.#holdings.catalog.schemaOrStandIn(resource).options.hiddenUnless ?? {};
  }

  /** Call when the server has returned this record by itself. */
  noteFound(record: BaseModel): void {
    this.#foundOnce.add(record[NODE]);
  }

  /**
   * Call when the server says that it has no such record. The record leaves the store. If the user is editing it, it stays
   * until the edits are dropped.
   *
   * A record that came only along with others stays. The server may include a customer in a plan's response, and yet
   * refuse this user the customer itself.
   */
  noteMissing(type: string, id: string): void {
    const copies = this.#copiesOf(type, id);
    if (!copies.some((node) => this.#listedOnce.has(node) || this.#foundOnce.has(node))) return;

    if (this.#unloadIdle(type, id)) return;

    const { history } = this.#holdings.cache;
    const { moment } = history;
    when(
      () => copies.every(({ record }) => !record || isIdle(record as BaseModel)),
      () => {
        // A save that succeeded meanwhile proves that the record exists.
        const saved = history.savedSince(moment);
        if (!copies.some((node) => saved.includes(node))) this.#unloadIdle(type, id);
      },
    );
  }

  /** Asks the server whether the record was deleted. False if that cannot be found out. */
  isMissing({ modelName, id }: BaseModel): Run<boolean> {
    return spawn(this, function* () {
      const reading = this.#readDeletedIds(this.#holdings.catalog.schema(modelName), [id], undefined);
      return (yield* orIfFailed(reading, [])).length > 0;
    });
  }

  #copiesOf(type: string, id: string): RecordNode[] {
    const { cache, catalog } = this.#holdings;
    const node = cache.reference(catalog.schema(type), id);

    return [node, ...cache.twinsOf(node)];
  }

  /**
   * Removes the copies of a deleted record from the store, except those that the user is editing. Returns true if none is left.
   */
  #unloadIdle(type: string, id: string): boolean {
    const records = this.#copiesOf(type, id).flatMap(({ record }) => (record as BaseModel) ?? []);

    const idle = records.filter(isIdle);
    for (const record of idle) record.unloadRecord();

    return idle.length === records.length;
  }
}

const isIdle = ({ isSaving, hasDirtyAttributesOrRelationships }: BaseModel) =>
  !isSaving && !hasDirtyAttributesOrRelationships;
