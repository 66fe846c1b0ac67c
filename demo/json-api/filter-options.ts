/*
 * Works out the choices that a client can offer for each filter, from the rows that are left after
 * the scope's own filters. The scope goes through `filterRows`, so it follows the same rules as a
 * list request, and `pathReader` then collects the distinct values at each filter's path.
 */
import { dasherized } from '@core/store/names';
import { underscore } from '@lib/text/casing';
import type { Row } from '../database/row';
import { StoredRow } from '../database/stored-row';
import type { Context, FilterOptionsQuestion } from '../engine/context';
import { badRequest } from '../engine/refusal';
import type { RuleBook } from '../engine/rule-book';
import { isFieldPath, pathReader } from './field-path';
import { filterRows } from './filter-rows';

const LABEL_KEYS = ['company-name', 'name', 'display-name', 'job-name', 'code', 'number'];

/** For each filter that stands for a field, the values that it takes among the rows in scope. */
export function filterOptionsOf(
  { type: spelling, scope, filters }: FilterOptionsQuestion,
  rules: RuleBook,
  context: Context,
) {
  const { db } = context;
  const type = db.schema.findBySpelling(spelling);
  if (!type) throw badRequest(`There is no resource type "${spelling}".`);

  // These replace the filters of the context below. A list such as ["a", "b"] becomes "a,b", the
  // form that `filterRows` splits again.
  const scopeFilters = new Map(
    Object.entries(scope).map(([name, value]) => [dasherized(name), [value].flat().join(',')]),
  );
  const rows = filterRows(db.all(type.type), type, rules, { ...context, filters: scopeFilters });

  return filters.flatMap((filter) => {
    const declaredFilter = rules.of(type).filters[dasherized(filter)];
    const path = (typeof declaredFilter === 'string' ? declaredFilter : dasherized(filter)).split('.');
    // A filter that leads to no field, such as one that only a function defines, is left out of
    // the answer.
    if (!isFieldPath(db.schema, db.schema.family(type.type), path)) return [];

    return {
      filter: underscore(filter),
      options: [...new Set(rows.flatMap(pathReader(path)))].map(optionOf),
    };
  });
}

function optionOf(value: unknown): [value: unknown, label: string] {
  return value instanceof StoredRow ? [value.id, labelOf(value)] : [value, String(value)];
}

/**
 * Takes the first of the label fields that the row has and that is not empty, or else the id.
 */
function labelOf(row: Row): string {
  const key = LABEL_KEYS.find((candidate) => row.has(candidate) && row.text(candidate));

  return key ? row.text(key) : row.id;
}
