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
import { Clock } from '@platform/clock/clock';
import { when } from 'mobx';
import { collectByIds } from '../paging/collect-by-ids';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { resourcePath } from '../server/server';
import { Holdings } from '../store/holdings';
import { idsAskedFor, listIn } from './long-filters';
import { orIfFailed } from './or-if-refused';
import { questionOf } from './question';

/** Beyond this many questions, the one that was asked longest ago is forgotten. */
const MOST_QUESTIONS = 500;

/** How long a list and a record that contradict each other are believed. */
const DISPUTE_MS = 10 * 60_000;

/** What questions of one kind have brought. */
interface FormerResponse {
  /** The records, each with the question that brought it last. */
  keys: Map<string, string>;
  /** In the store's order of requests, when the whole of it was last asked for. */
  moment: number;
}

/** Takes in what a question has brought. `isCut`: the server has more than was asked for. */
export type Settle = (records: readonly BaseModel[], options?: { isCut?: boolean }) => Flow;

/**
 * Screens show what the store holds, and a response only adds to that. So this remembers which records each
 * question brought. Those that a later response to it lacks are asked for by id: what has changed is brought up to
 * date, and what a colleague has deleted leaves the store. Nothing is asked while nothing has left.
 */
export class Departures extends Service {
  readonly #holdings = this.use(Holdings);
  readonly #responses = new Map<string, FormerResponse>();
  /** What has been listed for this user once, and so would be again. */
  readonly #listed = new WeakSet<RecordNode>();
  /** Types that the server refuses to list by id. */
  readonly #unlistable = new Set<string>();
  /** What the server has returned by itself, to a read by id or to a save. */
  readonly #found = new WeakSet<RecordNode>();
  /** When a list no longer named a member that still names its owner. For a while, such a member is not asked for again. */
  readonly #disputes = new WeakMap<RecordNode, WeakMap<RecordNode, number>>();

  /**
   * Called before a request goes out. What it returns is called with the response: that shows from now on, even if the
   * load which asked for it is cut short.
   */
  expect(type: string, query: Query): (records: readonly BaseModel[]) => void {
    const { moment } = this.#holdings.cache.history;

    return (records) => {
      for (const record of records) this.#listed.add(record[NODE]);
      const { kind, key } = questionOf(this.#holdings.catalog.schema(type), query);
      const { keys } = this.#former(kind, moment);
      for (const { id } of records) keys.set(id, key);
    };
  }

  /** Called before a load begins. What it returns is called at its end. */
  follow(type: string, query: Query): Settle {
    const { moment } = this.#holdings.cache.history;
    const settle = this.#settle.bind(this);

    return (records, { isCut = false } = {}) => settle(type, query, { records, isCut, moment });
  }

  /** Members that have left the to-many of a record which was loaded again. They are looked at in the background. */
  notice(departures: readonly Departure[]): void {
    const news = departures.filter(({ member, owner }) => {
      const disputedAt = this.#disputes.get(owner)?.get(member);
      return disputedAt === undefined || this.#now - disputedAt >= DISPUTE_MS;
    });
    if (news.length > 0) this.#noticeTask.start(news);
  }

  /** Reads records again that no question brings. */
  *renew(nodes: readonly RecordNode[]): Flow {
    for (const [type, some] of groupToMap(nodes, ({ schema }) => schema.name)) {
      const ids = some.map(({ id }) => id);
      yield* this.#check(type, ids, undefined);
    }
  }

  readonly #noticeTask = task(
    this,
    { policy: 'enqueue' },
    function* (departures: readonly Departure[]): Flow {
      for (const [type, left] of groupToMap(departures, ({ member }) => member.schema.name)) {
        const ids = left.map(({ member }) => member.id);
        const unsettled = yield* this.#check(type, ids, undefined);

        for (const { member, owner } of left) {
          if (unsettled.includes(member.id) || !member.record || !pointsAt(member, owner)) continue;
          this.#disputes.set(owner, (this.#disputes.get(owner) ?? new WeakMap()).set(member, this.#now));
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
    const { kind, key, isForChanges, leftOut, names } = questionOf(schema, query);
    if (query.page?.offset || isForChanges) return;

    const former = this.#former(kind, moment);
    const types = [schema, ...catalog.twinsOf(schema)];
    for (const node of isCut ? [] : cache.history.savedSince(former.moment))
      if (types.includes(node.schema) && !former.keys.has(node.id)) former.keys.set(node.id, '');

    // A question by id should bring all of them, unless it wants only the hidden ones, say.
    const hiddenUnless = this.#hiddenUnless(schema);
    const isById = Object.entries(query.filter ?? {}).every(
      ([name, value]) =>
        name === 'id' ||
        (name in hiddenUnless && listIn(hiddenUnless[name]).every((each) => listIn(value).includes(each))),
    );
    const due = [...former.keys.keys(), ...(isById ? idsAskedFor(query) : [])].filter((id) => {
      const record = cache.peek(type, id);
      return record && (former.keys.get(id) === key || names(record[NODE]));
    });

    const ids = records.map(({ id }) => id);
    // The rows behind the last one that came are beyond this page, wherever they are by now.
    const end = isCut ? due.indexOf(ids.at(-1) ?? '') : -1;
    const present = new Set([...ids, ...leftOut]);
    const missing = new Set(due.slice(0, end < 0 ? undefined : end).filter((id) => !present.has(id)));

    const unsettled = yield* this.#check(type, [...missing], query.include);
    for (const id of missing) if (!unsettled.includes(id)) former.keys.delete(id);
    former.keys = new Map([...ids.map((id) => [id, key] as const), ...former.keys]);
    former.moment = moment;
  }

  #former(kind: string, moment: number): FormerResponse {
    const former = this.#responses.get(kind) ?? { keys: new Map<string, string>(), moment };
    this.#responses.delete(kind);
    this.#responses.set(kind, former);

    const [oldest] = this.#responses.keys();
    if (this.#responses.size > MOST_QUESTIONS && oldest !== undefined) this.#responses.delete(oldest);
    return former;
  }

  /** Reads these records again, and lets go of those that are gone. Returns those of which nothing is known yet. */
  *#check(type: string, ids: readonly string[], include: Query['include']): Flow<readonly string[]> {
    const { cache, catalog } = this.#holdings;
    const held = ids.filter((id) => cache.peek(type, id));
    const schema = catalog.schema(type);
    if (held.length === 0 || schema.isAbstract || this.#unlistable.has(type)) return [];

    try {
      const gone = yield* this.#goneOf(schema, held, include);

      return gone.filter((id) => !this.#letGo(type, id));
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      if (!isRefusal(failure)) return held;

      this.#unlistable.add(type);
      return [];
    }
  }

  /** Reads these records again, and returns the ids that the server no longer has. */
  *#goneOf(schema: RecordSchema, ids: readonly string[], include: Query['include']): Flow<readonly string[]> {
    const path = resourcePath(schema.wireType);
    const read = (id: readonly string[], page: Query['page']) => {
      const query = { filter: { ...this.#hiddenUnless(schema), id }, include, page };
      return fromPromise((signal) => this.#holdings.read({ schema, path, query, signal, expects: 'many' }));
    };

    // The load that noticed them has its own records to show, and the next one will look again.
    const records = yield* collectByIds(ids, read, { maxRetries: 0 });
    const found = new Set(records.map(({ id }) => id));
    const gone = ids.filter((id) => !found.has(id));

    // An address that passes over the ids, or repeats rows in place of others, says nothing of them.
    return records.length > ids.length - gone.length ? [] : gone;
  }

  get #now(): number {
    return this.use(Clock).now().getTime();
  }

  #hiddenUnless({ resource }: RecordSchema): Readonly<Record<string, string>> {
    return this.#holdings.catalog.schemaOrStandIn(resource).options.hiddenUnless ?? {};
  }

  noteFound(record: BaseModel): void {
    this.#found.add(record[NODE]);
  }

  /**
   * The server has no such record, or none for this user: a server may send one together with others, and yet not
   * by itself. So only what was listed or found before is taken for gone. What the user is working on goes once the
   * edits are given up.
   */
  noteMissing(type: string, id: string): void {
    const copies = this.#copiesOf(type, id);
    if (!copies.some((node) => this.#listed.has(node) || this.#found.has(node))) return;

    if (this.#letGo(type, id)) return;

    const { history } = this.#holdings.cache;
    const { moment } = history;
    when(
      () => copies.every(({ record }) => !record || isIdle(record as BaseModel)),
      () => {
        // A save that got through has found it after all.
        const saved = history.savedSince(moment);
        if (!copies.some((node) => saved.includes(node))) this.#letGo(type, id);
      },
    );
  }

  /** Whether the server no longer has a record that was there before. An outage leaves that open. */
  isMissing({ modelName, id }: BaseModel): Run<boolean> {
    return spawn(this, function* () {
      const asked = this.#goneOf(this.#holdings.catalog.schema(modelName), [id], undefined);
      return (yield* orIfFailed(asked, [])).length > 0;
    });
  }

  #copiesOf(type: string, id: string): RecordNode[] {
    const { cache, catalog } = this.#holdings;
    const node = cache.reference(catalog.schema(type), id);

    return [node, ...cache.twinsOf(node)];
  }

  /** Takes a record that is gone out of the store, in all its copies. What the user is working on stays. */
  #letGo(type: string, id: string): boolean {
    const records = this.#copiesOf(type, id).flatMap(({ record }) => (record as BaseModel) ?? []);

    const idle = records.filter(isIdle);
    for (const record of idle) record.unloadRecord();

    return idle.length === records.length;
  }
}

const isIdle = ({ isSaving, hasDirtyAttributesOrRelationships }: BaseModel) =>
  !isSaving && !hasDirtyAttributesOrRelationships;
