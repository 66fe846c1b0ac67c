import { isRefusal, ServerError } from '@core/errors/server-error';
import { singularOf } from '@core/store/names';
import { SMALLEST_PAGE_CAP } from '@data/paging/page';
import type { WireDocument, WireResource } from '@data/server/document';
import { metaQuery } from '@data/server/meta-query';
import type { Query } from '@data/server/query';
import type { KnownNames, NameKind } from '@demo/schema/known-names';
import { dashed, type ResourceType } from '@demo/schema/resource-type';
import type { Schema } from '@demo/schema/schema';
import { isKnownValue, isLoadedAsList } from './client-source';
import type { ServerReader } from './server-reader';

/** What can differ, the worst first. */
export const PROBLEMS = {
  'ignored filter': 'Ignored filters: the client would show all records in place of the wanted ones',
  'cut list': 'Lists that end early without "links.next": the client would take them for complete',
  'missing address': 'Addresses that do not exist',
  'forbidden address': 'Resources that this user may not read',
  'refused filter': 'Refused filters',
  'refused include': 'Relationships that the server refuses to include',
  'refused meta': 'Refused meta keys',
  'refused sort': 'Refused sort keys',
  'missing id': 'Resources whose links to one record come without its id',
  'ignored include': 'Relationships that the server does not include',
  'missing field': 'Fields and relationships that no record has',
  'ignored sort': 'Ignored sort keys',
  'unknown value': 'Types, statuses and kinds that the client does not know',
};

export type Problem = keyof typeof PROBLEMS;

export interface Finding {
  problem: Problem;
  type: string;
  /** The filter, field or other name. Blank if the problem is the resource itself. */
  name: string;
  detail: string;
}

type Rows = WireResource[] | ServerError;

const SAMPLE = { limit: 25 };

/** Longer than the pages of most servers that limit them. */
const LONG_PAGE = { limit: 250 };

/** Instructions to the server, which it does not send back. */
const INSTRUCTION = /^(skip|suppress|do-not|should|recreate|reset|bust)-|-attributes$|^password$/;

/** Hardly any record matches all of these, whether the filter takes a word, an id, a day, a number, or yes and no. */
const FILTER_VALUES = '0 no-such-value Broker|0 2999-01-01 1900-01-01 99999 -99999 true false'.split(' ');

/** Filters that most records match, whatever the value is. An example is the moment for which a position is estimated. */
const MATCHES_MOST = /^not[-_]|as[-_]of|earliest|latest|available/;

/** Compares the responses of a server with the names that the client uses. */
export class Comparison {
  readonly findings: Finding[] = [];
  /** What could not be compared, by the reason. */
  readonly gaps = new Map<string, string[]>();

  /** The fields of each type's records, with the texts of its statuses and kinds. */
  readonly #seen = new Map<string, Map<string, Set<string>>>();
  /** The values that the server itself offers, as in the meta `{ statuses: ['open', 'closed'] }`. */
  readonly #offered = new Set<unknown>();
  #sendsBlanks = false;

  constructor(
    private readonly schema: Schema,
    private readonly names: KnownNames,
    private readonly server: ServerReader,
  ) {}

  async compare(name: string): Promise<void> {
    const type = this.schema.get(name);
    const [filters, sortKeys] = [this.#namesOf(name, 'filter'), this.#namesOf(name, 'sort')];
    const isListed = filters.length + sortKeys.length > 0 || isLoadedAsList(name);

    const rows = await this.#rows(name, { page: SAMPLE });
    if (rows instanceof ServerError) {
      const { status = '', message } = rows;
      if (!/40[1345]/.test(status)) this.#skip('the list could not be loaded', `${name} (${message})`);
      else if (isListed) this.#add(/40[45]/.test(status) ? 'missing address' : 'forbidden address', name);
      return;
    }

    if (rows.length > 0) await this.#compareList(type, rows);
    else if (isListed) this.#skip('there are no records', name);
    await this.#compareIncludes(type);
    await this.#refusedOf('refused meta', name, this.#namesOf(name, 'meta'), (keys) => ({
      page: { limit: 1 },
      meta: metaQuery(singularOf(name), keys),
    }));
    for (const filter of filters) await this.#compareFilter(name, filter, rows);
    // The client also sorts each list by id, so that no record is on two pages.
    for (const key of ['id', ...sortKeys]) await this.#compareSort(name, key);
  }

  /** Call this after all requests, because any response may include records of a type. */
  compareRecords(types: readonly string[]): void {
    const known = new Set(this.findings.map(({ type, name }) => `${type} ${name}`));

    for (const type of types) {
      const seen = this.#seen.get(type);
      if (!seen) continue;

      const { attributes, relationships } = this.schema.get(type);
      for (const key of [...attributes.keys(), ...relationships.keys()]) {
        if (seen.has(key) || known.has(`${type} ${key}`)) continue;
        if (this.names.isCommon('field', key) || INSTRUCTION.test(key)) continue;
        if (this.#sendsBlanks) this.#add('missing field', type, key);
        else this.#skip('this server leaves out blank fields, and no record has these', `${type} ${key}`);
      }

      for (const [key, values] of seen)
        for (const value of values)
          if (!this.#offered.has(value) && !isKnownValue(value)) this.#add('unknown value', type, key, value);
    }
  }

  /** Compares what holds for all lists: their type, the filter by ids, the links between records, and the page limit. */
  async #compareList({ type, relationships }: ResourceType, rows: readonly WireResource[]): Promise<void> {
    if (!rows.some((row) => this.schema.find(row.type)))
      this.#add('unknown value', type, 'type', rows[0]?.type);

    const ids = idsOf(rows).slice(0, 2);
    const found = await this.#rows(type, { filter: { id: ids.join() }, page: SAMPLE });
    if (!this.#isRefused('refused filter', type, 'id', found) && idsOf(found).length !== ids.length)
      this.#add('ignored filter', type, 'id', 'It must take a list of ids.');

    const links = rows.flatMap(({ id, relationships: own = {} }) =>
      Object.entries(own).map(([key, link]) => ({ id, key, ...link })),
    );
    const toOnes = links.filter(({ key }) => relationships.get(key)?.isMany === false);
    if (toOnes.length > 0 && toOnes.every(({ data }) => data === undefined)) this.#add('missing id', type);

    const bare = links.find((link) => link.data === undefined && !link.links?.related);
    const related = bare && (await this.#rows(`${type}/${bare.id}/${bare.key}`, { page: SAMPLE }));
    if (bare && isRefusal(related))
      this.#add('missing address', type, bare.key, `/v1/${type}/ID/${bare.key}`);

    if (rows.length < SMALLEST_PAGE_CAP) return;
    const page = await this.#read(type, { page: LONG_PAGE, fields: { [type]: 'id' } });
    if (page instanceof ServerError || page.links?.next) return;
    const listed = idsOf([page.data ?? []].flat());
    const next = await this.#rows(type, { page: { offset: listed.length, limit: 1 } });
    if (listed.length < LONG_PAGE.limit && idsOf(next).some((id) => !listed.includes(id)))
      this.#add('cut list', type);
  }

  async #compareIncludes({ type, relationships }: ResourceType): Promise<void> {
    // This finds no records, because some relationships have thousands.
    const refused = await this.#refusedOf('refused include', type, [...relationships.keys()], (keys) => ({
      filter: { id: '0' },
      include: keys.join(),
    }));

    const toOnes = [...relationships.values()].filter(({ key, isMany }) => !isMany && !refused.includes(key));
    const document = await this.#read(type, { page: SAMPLE, include: toOnes.map(({ key }) => key).join() });
    if (document instanceof ServerError) return;

    const rows = [document.data ?? []].flat();
    const sent = new Set(
      [...rows, ...(document.included ?? [])].map(({ type: sentType, id }) => `${sentType} ${id}`),
    );
    for (const { key } of toOnes) {
      const links = rows.flatMap((row) => row.relationships?.[key]?.data ?? []);
      if (links.length > 0 && !links.some((link) => sent.has(`${link.type} ${link.id}`)))
        this.#add('ignored include', type, key);
    }
  }

  /** Tries different values. The server knows the filter if one of them changes the list, or if it refuses only some of them. */
  async #compareFilter(type: string, name: string, rows: readonly WireResource[]): Promise<void> {
    const { attributes, relationships } = rows[0] ?? {};
    const [link] = [relationships?.[dashed(name)]?.data ?? []].flat();
    let refusal: ServerError | undefined;
    let isIgnored = false;

    for (const value of [...FILTER_VALUES, attributes?.[dashed(name)] ?? link?.id ?? '1']) {
      const found = await this.#rows(type, { filter: { [name]: value }, page: SAMPLE });
      if (found instanceof ServerError) refusal ??= found;
      else if (found.length === 0 || !isSame(found, rows)) return;
      else isIgnored = true;
      if (refusal && isIgnored) return;
    }

    if (refusal) this.#isRefused('refused filter', type, name, refusal);
    else if (!MATCHES_MOST.test(name)) this.#add('ignored filter', type, name);
  }

  async #compareSort(type: string, key: string): Promise<void> {
    const rows = await this.#rows(type, { sort: key, page: SAMPLE });
    if (this.#isRefused('refused sort', type, key, rows) || rows instanceof ServerError) return;

    const values = new Set(rows.map(({ id, attributes }) => ({ ...attributes, id })[dashed(key)]));
    if (values.size < 2) return;
    const reversed = await this.#rows(type, { sort: `-${key}`, page: SAMPLE });
    if (isSame(reversed, rows)) this.#add('ignored sort', type, key);
  }

  /** Asks for all names at once. Only if the server refuses that, this asks for each alone. */
  async #refusedOf(problem: Problem, type: string, names: string[], queryFor: (names: string[]) => Query) {
    const refused: string[] = [];
    if (
      !isRefusal(await this.#rows(type, queryFor(names))) ||
      isRefusal(await this.#rows(type, queryFor([])))
    )
      return refused;

    for (const name of names)
      if (this.#isRefused(problem, type, name, await this.#rows(type, queryFor([name])))) refused.push(name);
    return refused;
  }

  async #rows(path: string, query: Query): Promise<Rows> {
    const document = await this.#read(path, query);
    return document instanceof ServerError ? document : [document.data ?? []].flat();
  }

  async #read(path: string, query: Query): Promise<WireDocument | ServerError> {
    const document = await this.server.read(path, query);
    if (document instanceof ServerError) return document;

    JSON.stringify(document.meta, (_, value: unknown) => (this.#offered.add(value), value));
    for (const row of [document.data ?? [], document.included ?? []].flat()) this.#notice(row);
    return document;
  }

  #notice({ type, attributes = {}, relationships = {} }: WireResource): void {
    const seen = this.#seen.get(type) ?? new Map<string, Set<string>>();
    this.#seen.set(type, seen);

    for (const [key, value] of Object.entries({ ...relationships, ...attributes })) {
      if (value === null) this.#sendsBlanks = true;
      if (!seen.has(key)) seen.set(key, new Set());
      if (/(^|-)(status|kind)$/.test(key) && typeof value === 'string') seen.get(key)?.add(value);
    }
  }

  #namesOf(type: string, kind: NameKind): string[] {
    return this.names.all.flatMap((entry) => (entry.type === type && entry.kind === kind ? entry.name : []));
  }

  #isRefused(problem: Problem, type: string, name: string, response: Rows | undefined): boolean {
    if (!(response instanceof ServerError)) return false;
    if (isRefusal(response)) this.#add(problem, type, name, response.message);
    else this.#skip('the request failed', `${type} ${name} (${response.message})`);
    return true;
  }

  #add(problem: Problem, type: string, name = '', detail = ''): void {
    this.findings.push({ problem, type, name, detail });
  }

  #skip(reason: string, entry: string): void {
    this.gaps.set(reason, [...(this.gaps.get(reason) ?? []), entry]);
  }
}

function idsOf(rows: readonly WireResource[] | ServerError): string[] {
  return rows instanceof ServerError ? [] : rows.map(({ id }) => id);
}

function isSame(some: Rows, others: readonly WireResource[]): boolean {
  return idsOf(some).join() === idsOf(others).join();
}
