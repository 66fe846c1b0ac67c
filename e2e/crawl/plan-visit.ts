import type { Row, Rows } from '@demo/database/row';
import type { CrawlHints, RouteHint } from '@demo/engine/crawl-hints';

interface CrawledRoute {
  name: string;
  pattern: string;
}

export interface ListedScreen extends CrawledRoute {
  /** The same for all routes that show one screen, and absent for a route that only forwards. */
  shows?: string;
}

export interface CrawledScreen extends CrawledRoute {
  /** The address forwards, or shows a screen that an earlier route shows too. The costly checks leave it out. */
  isRepeat: boolean;
}

export function markRepeats(screens: readonly ListedScreen[]): CrawledScreen[] {
  return screens.map(({ name, pattern, shows }, index) => ({
    name,
    pattern,
    isRepeat: !shows || screens.findIndex((other) => other.shows === shows) < index,
  }));
}

/** The hints for a route and for the routes above it; the deeper and more exact one wins. */
function hintsFor(name: string, all: readonly CrawlHints[]): RouteHint[] {
  const endOf = (key: string) => `.${name}.`.lastIndexOf(`.${key}.`) + key.length;

  return all
    .flatMap(({ routes = {} }) => Object.entries(routes))
    .filter(([key]) => `.${name}.`.includes(`.${key}.`))
    .toSorted(([a], [b]) => endOf(a) - endOf(b) || a.length - b.length)
    .map(([, hint]) => hint);
}

export interface Visit {
  name: string;
  address: string;
  /** The rows that the address names. */
  rows: Row[];
  hint: RouteHint;
  isNeverEmpty: boolean;
}

/** All that is hinted for a route. */
export function hintFor(name: string, all: readonly CrawlHints[]): RouteHint {
  return Object.assign({}, ...hintsFor(name, all));
}

/** Fills the route's address with ids from the seed. */
export function planVisit({ name, pattern }: CrawledRoute, db: Rows, all: readonly CrawlHints[]): Visit {
  const hints = hintsFor(name, all);
  const given: Record<string, Row | string | undefined> = Object.assign(
    {},
    ...hints.map((hint) => hint.params?.(db)),
  );
  const types: Record<string, string> = Object.assign({}, ...all.map((entry) => entry.types));
  const enclosing: Row[] = [];

  const path = pattern.replaceAll(/(?<=\/)[:*](\w+)/g, (_segment, param: string) => {
    const type = types[param] ?? db.schema.findBySpelling(param.replace(/_id$/, ''))?.type;
    const value = given[param] ?? (type && mostRelated(db.all(type), enclosing));
    if (!value) throw new Error(`The seed has nothing for "${param}": seed a row, or give the crawl a hint`);
    if (typeof value === 'string') return value;

    enclosing.push(value);
    return value.id;
  });

  const query = new URLSearchParams(
    Object.assign(
      {},
      ...hints.map((hint) => (typeof hint.query === 'function' ? hint.query(db) : hint.query)),
    ),
  );
  const address = query.size > 0 ? `${path}?${query}` : path;
  const isNeverEmpty = all
    .flatMap(({ neverEmpty = [] }) => neverEmpty)
    .some((end) => `.${name}`.endsWith(`.${end}`));

  return { name, address, rows: enclosing, hint: hintFor(name, all), isNeverEmpty };
}

/** The first row that belongs to the enclosing ones, the nearest counting most: one of that customer's job sites. */
function mostRelated(rows: readonly Row[], enclosing: readonly Row[]): Row | undefined {
  const parentsOf = (row: Row) =>
    [...row.schema.relationships.values()].flatMap(({ key, isMany }) => (isMany ? [] : row.many(key)));

  const scoreOf = (row: Row) => {
    const parents = parentsOf(row);
    const grandparents = parents.flatMap(parentsOf);
    const closeness = (other: Row) => (parents.includes(other) ? 2 : Number(grandparents.includes(other)));
    return enclosing.reduce((score, other, depth) => score + closeness(other) * 3 ** depth, 0);
  };

  return rows.map((row) => ({ row, score: scoreOf(row) })).toSorted((a, b) => b.score - a.score)[0]?.row;
}
