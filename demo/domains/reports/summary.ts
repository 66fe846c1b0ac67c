import type { Row } from '@demo/database/row';
import { badRequest } from '@demo/engine/refusal';
import { inZone } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { compareValues } from '@lib/lists/sort-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { medianWithZeros, sumBy } from '@lib/numbers/statistics';
import { underscore } from '@lib/text/casing';
import { lookUp } from '@lib/values/objects';
import { compact, isBlank, type Maybe, presence } from '@lib/values/presence';

type Cell = string | number | boolean | null;

type IdAndName = readonly [id: Cell, name: Cell];

/** The dotted path to an entity, a function that finds the entity, or a function that returns a plain value. */
export type Level = string | { entity: (row: Row) => IdAndName } | ((row: Row, request: Row) => Maybe<Cell>);
export type Test = (row: Row, text: string) => boolean;
export type Metric = (rows: readonly Row[]) => number | null;

export interface Summary {
  /** Each level is also a filter, which takes a comma list. */
  levels: Record<string, Level>;
  filters?: Record<string, Test>;
  metrics: Record<string, Metric>;
  /** Whether an entity's columns are `KEY_id` and `KEY_name`, which are never null. Otherwise they are `KEY` and `KEY_name`. */
  hasIdSuffix?: boolean;
  /** Whether the summary ends with a row for the total, whose levels are null. */
  hasTotal?: boolean;
}

/** Fills in the `headers` and `values` of a summary that is being created, from the rows that it measures. */
export function fillIn(request: Row, all: readonly Row[], summary: Summary): void {
  const cellsOf = cellReader(request, summary);
  const rows = testsOf(request, summary, cellsOf).reduce((kept, test) => kept.filter(test), all);

  const levels = listAt(request, 'group-by');
  const levelHeaders = levels.flatMap((level) => headersOf(level, summary));
  const headers = [...levelHeaders, ...Object.keys(summary.metrics)];
  const measure = (group: readonly Row[]) =>
    Object.values(summary.metrics).map((metric) => {
      const value = metric(group);
      return value === null ? null : roundTo(value, 4);
    });

  const groups = [
    ...groupToMap(rows, (row) => JSON.stringify(levels.flatMap((level) => cellsOf(row, level)))),
  ]
    .map(([key, group]) => ({ cells: JSON.parse(key) as Cell[], group }))
    .toSorted((a, b) => a.cells.map((cell, index) => compareValues(cell, b.cells[index])).find(Boolean) ?? 0)
    .map(({ cells, group }) => [...cells, ...measure(group)]);

  const total = () => [...levelHeaders.map(() => null), ...measure(rows)];
  const values = levels.length === 0 ? [total()] : sortedAndCut(request, headers, groups);
  if (summary.hasTotal && levels.length > 0 && rows.length > 0) values.push(total());

  request.set({ headers, values });
}

function listAt(request: Row, key: string): string[] {
  return compact([request.has(key) ? request.get(key) : []].flat() as Maybe<string>[]);
}

function headersOf(name: string, { levels, hasIdSuffix }: Summary): string[] {
  const level = lookUp(levels, name);
  if (!level) throw badRequest(`${name} is not a valid grouping`);

  if (typeof level === 'function') return [name];
  return [hasIdSuffix ? `${name}_id` : name, `${name}_name`];
}

export const entity = (find: (row: Row) => IdAndName): Level => ({ entity: find });

export function idAndName(found: Row | undefined): IdAndName {
  const key = ['company-name', 'name', 'job-name'].find((each) => found?.has(each));

  return found ? [Number(found.id), key ? found.text(key) : null] : [null, null];
}

function cellReader(request: Row, { levels, hasIdSuffix }: Summary) {
  return (row: Row, name: string): readonly Cell[] => {
    const level = levels[name];
    if (typeof level === 'function') return [presence(level(row, request)) ?? null];

    const cells = typeof level === 'object' ? level.entity(row) : idAndName(row.one(level ?? name));
    return hasIdSuffix && cells[0] === null ? [0, 'None'] : cells;
  };
}

function testsOf(request: Row, summary: Summary, cellsOf: ReturnType<typeof cellReader>) {
  const given = Object.entries((request.get('filters') ?? {}) as Record<string, Maybe<Cell>>);

  return given
    .filter(([, value]) => !isBlank(value))
    .map(([key, value]): ((row: Row) => boolean) => {
      const [name, text] = [underscore(key), String(value)];
      const test = lookUp(summary.filters ?? {}, name);
      if (test) return (row) => test(row, text);
      if (!lookUp(summary.levels, name)) throw badRequest(`${key} is not a valid filter`);

      const wanted = new Set([text, ...text.split(',')]);
      return (row) => wanted.has(String(cellsOf(row, name)[0]));
    });
}

function sortedAndCut(request: Row, headers: readonly string[], values: Cell[][]): Cell[][] {
  const sorted = listAt(request, 'sort').reduceRight((rows, sort) => {
    const [column = '', direction] = sort.split(':');
    const index = headers.indexOf(column);
    if (index < 0) throw badRequest(`${column} is not a valid sort`);

    return rows.toSorted((a, b) => compareValues(a[index], b[index]) * (direction === 'desc' ? -1 : 1));
  }, values);

  return sorted.slice(0, (request.has('limit') && request.number('limit')) || undefined);
}

/** Returns the ISO week, except that the days around New Year stay in their own year. */
function weekOfYear(day: string): number {
  const { year, weekYear, weekNumber } = inZone(day, 'utc');
  if (weekYear === year) return weekNumber;

  return weekYear < year ? 1 : 53;
}

export function calendarLevels(dayOf: (row: Row) => string): Record<string, Level> {
  return {
    date: dayOf,
    year: (row) => Number(dayOf(row).slice(0, 4)),
    month: (row) => Number(dayOf(row).slice(5, 7)),
    dow: (row) => new Date(dayOf(row)).getUTCDay(),
    week: (row) => weekOfYear(dayOf(row)),
  };
}

export function isInPeriod(request: Row, day: string): boolean {
  return !!day && day >= request.text('start-on') && day <= request.text('end-on');
}

type Read = (row: Row) => Maybe<number>;

export const count: Metric = (rows) => rows.length;

export const sumOf =
  (read: Read): Metric =>
  (rows) =>
    sumBy(rows, read);

/** Divides one measure by another. Returns null if the other is zero. */
export const ratioOf =
  (part: Metric, whole: Metric): Metric =>
  (rows) => {
    const base = whole(rows);
    return base ? (part(rows) ?? 0) / base : null;
  };

export const shareOf = (test: (row: Row) => unknown): Metric =>
  ratioOf((rows) => rows.filter((row) => test(row)).length, count);

/** Returns the mean of the rows that have a value. */
export const meanOf = (read: Read): Metric =>
  ratioOf(sumOf(read), (rows) => rows.filter((row) => read(row) != null).length);

export const medianOf =
  (read: Read): Metric =>
  (rows) => {
    const values = compact(rows.map((row) => read(row)));
    return values.length > 0 ? (medianWithZeros(values) ?? null) : null;
  };

export function hoursBetween(from: Maybe<string>, to: Maybe<string>): number | null {
  return from && to ? (Date.parse(to) - Date.parse(from)) / 3_600_000 : null;
}
