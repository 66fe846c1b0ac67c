/*
 * Applies the filters of a request to rows. Each filter becomes one test before any row is looked
 * at, so an unknown name is refused even if there are no rows. A test comes from a rule's own
 * function, or from a field path that `pathReader` reads and one of the `FORMS` judges. A row has
 * to pass all the tests.
 */
import type { Calendar } from '../database/calendar';
import type { Row, Rows } from '../database/row';
import { StoredRow } from '../database/stored-row';
import type { Context } from '../engine/context';
import { badRequest } from '../engine/refusal';
import type { FilterValue } from '../engine/resource';
import type { RuleBook } from '../engine/rule-book';
import type { ResourceType } from '../schema/resource-type';
import { isFieldPath, pathReader } from './field-path';
import { commaList } from './query';

type RowTest = (row: Row) => boolean;
type ValuesTest = (values: unknown[]) => boolean;

const DAY = /^\d{4}-\d\d-\d\d$/;

/** The forms of a filter's name, in the order in which they are tried. */
const FORMS: [RegExp, (value: FilterValue, calendar: Calendar) => ValuesTest][] = [
  [/^(.+)$/, equals],
  [/^(.+)-ids?$/, equals],
  [/^(.+)-min$/, (value, calendar) => within(value.text, calendar, 'min')],
  [/^(.+)-max$/, (value, calendar) => within(value.text, calendar, 'max')],
  [/^not-(.+)$/, (value) => negated(equals(value))],
];

export function filterRows(
  rows: readonly Row[],
  type: ResourceType,
  rules: RuleBook,
  context: Context,
): Row[] {
  const tests = [...context.filters].flatMap(([name, text]) => {
    const test = rowTest(name, filterValue(text, context.db), type, rules, context);
    if (!test) throw badRequest(`${type.type} has no filter "${name}".`, `filter[${name}]`);

    // A blank filter keeps all rows, but only after its name has been checked.
    return text.trim() === '' ? [] : [test];
  });

  return rows.filter((row) => tests.every((test) => test(row)));
}

function rowTest(
  name: string,
  value: FilterValue,
  type: ResourceType,
  rules: RuleBook,
  context: Context,
): RowTest | undefined {
  const { filters } = rules.of(type);
  const special = filters[name];
  if (typeof special === 'function') return (row) => special(row, value, context);

  // The whole name is tried as a field first, so a field whose own name ends in "-min" is compared
  // for equality. If "price-min" is no field, the third form takes "price" and makes a lower bound
  // of it.
  for (const [form, makeTest] of FORMS) {
    const field = form.exec(name)?.[1];
    if (field === undefined) continue;

    const declaredFilter = filters[field];
    const path = (typeof declaredFilter === 'string' ? declaredFilter : field).split('.');
    if (!isFieldPath(context.db.schema, context.db.schema.family(type.type), path)) continue;

    const read = pathReader(path);
    const test = makeTest(value, context.calendar);
    return (row) => test(read(row));
  }

  // Reached only if no rule or field answers to "q".
  return name === 'q' ? search(value.text) : undefined;
}

function filterValue(text: string, db: Rows): FilterValue {
  const list = commaList(text).flatMap(eachReference);
  // An entry with a bar is looked up and replaced by the handle of its row. An entry without one
  // is compared with both ids and handles.
  const idsAndHandles = new Set(
    list.map((entry) => (entry.includes('|') ? db.findByReference(entry)?.handle : entry)),
  );

  return {
    text,
    list,
    isTrue: text === 'true',
    names: (rows) =>
      [rows ?? []].flat().some((row) => idsAndHandles.has(row.id) || idsAndHandles.has(row.handle)),
  };
}

/** "TimeCard|1+2" stands for "TimeCard|1" and "TimeCard|2". */
function eachReference(entry: string): string[] {
  const [name, ids] = entry.split('|');
  // "TimeCard|1" has no plus sign and stays as it is, as does a list with anything but digits
  // between the signs.
  return ids && /^\d+(\+\d+)+$/.test(ids) ? ids.split('+').map((id) => `${name}|${id}`) : [entry];
}

function equals({ text, list, names }: FilterValue): ValuesTest {
  // The whole text counts too, since a name may hold a comma.
  const wanted = new Set([text, ...list].map((entry) => entry.toLowerCase()));
  const isWanted = (value: unknown) =>
    value instanceof StoredRow ? names(value) : wanted.has(String(value).toLowerCase());

  // A field without a value counts as false, so a filter for "false" also finds rows where it was
  // never set.
  return (values) => (values.length === 0 ? wanted.has('false') : values.some(isWanted));
}

/**
 * Rows without a value pass too, unless the negated filter asks for "false".
 */
function negated(test: ValuesTest): ValuesTest {
  return (values) => !test(values);
}

/** Both ends are included. Against instants, a day stands for all of that day in the company's zone. */
function within(bound: string, calendar: Calendar, end: 'min' | 'max'): ValuesTest {
  const meetsBound = <T>(value: T, limit: T) => (end === 'min' ? value >= limit : value <= limit);
  const isInstant = (text: string) => /\d{4}\D.*\d:\d\d/.test(text) && !Number.isNaN(Date.parse(text));

  const boundTime = isInstant(bound) ? Date.parse(bound) : undefined;
  // An instant as the bound is turned into its day in the company's zone, so that it can be
  // compared with fields that hold only a day.
  const boundDay = boundTime === undefined ? bound : calendar.dayOf(new Date(boundTime).toISOString());

  const isWithin = (value: unknown) => {
    const text = String(value);
    if (DAY.test(text)) return meetsBound(text, boundDay);
    if (isInstant(text)) {
      return boundTime === undefined
        ? meetsBound(calendar.dayOf(text), boundDay)
        : meetsBound(Date.parse(text), boundTime);
    }
    // Numbers are compared as numbers, since as text "10" would come before "9". If the bound is
    // then not a number, the comparison with NaN fails and the value is out.
    return Number.isNaN(Number(text)) ? meetsBound(text, bound) : meetsBound(Number(text), Number(bound));
  };

  // A row without a value meets neither a lower nor an upper bound.
  return (values) => values.some(isWithin);
}

/** Whether every word of the text occurs in some stored text of the row. */
function search(text: string): RowTest {
  const words = text.toLowerCase().split(/\s+/);

  // The words may be spread over several fields. Keys that start with an underscore or end in
  // "-at" are not searched, nor are values that aren't strings.
  return (row) => {
    const texts = Object.entries(row.stored)
      .filter(([key, value]) => typeof value === 'string' && !/^_|-at$/.test(key))
      .map(([, value]) => String(value).toLowerCase());

    return words.every((word) => texts.some((candidate) => candidate.includes(word)));
  };
}
