import { expect, it } from 'vitest';
import { handlesIn } from './database/table';
import { domainDefinitions, seedDemoCompany } from './demo-company';
import type { Company } from './engine/company';

const now = new Date('2025-03-10T15:00:00Z');
const company = seedDemoCompany({ now });
const resources = domainDefinitions().filter((definition) => definition.kind === 'resource');

it('seeds the same company every time', () => {
  const rowsOf = ({ db }: Company) => db.schema.types.flatMap(({ type }) => [...db.tables.of(type).rows]);
  expect(JSON.stringify(rowsOf(seedDemoCompany({ now })))).toBe(JSON.stringify(rowsOf(company)));
});

// A wrong id fails nowhere else, because a seed may link to a row that a later seed adds. The relationship would only read as empty.
it('seeds no link that leads nowhere', () => {
  const rows = new Set(company.db.schema.types.flatMap(({ type }) => company.db.all(type)));
  const handles = new Set([...rows].map(({ handle }) => handle));

  const links = [...rows].flatMap((row) =>
    [...row.schema.relationships.keys()].flatMap((key) =>
      handlesIn(row.stored, key).map((to) => ({ from: row.handle, key, to })),
    ),
  );

  expect(links.filter(({ to }) => !handles.has(to))).toEqual([]);
  expect(links).not.toEqual([]);
});

it('seeds no link of the wrong type', () => {
  const { db } = company;
  const rows = new Set(db.schema.types.flatMap(({ type }) => db.all(type)));

  const wrong = [...rows].flatMap((row) =>
    [...row.schema.relationships.values()].flatMap(({ key, target }) =>
      handlesIn(row.stored, key)
        .flatMap((handle) => db.rowAt(handle) ?? [])
        .filter((other) => !db.schema.admits(target, other.schema))
        .map((other) => `${row.type}.${key} takes ${target}, not ${other.type}`),
    ),
  );

  expect([...new Set(wrong)]).toEqual([]);
});

it('has rules only for types and fields that exist', () => {
  const unknown = resources.flatMap(
    ({ type, rules: { computed = {}, defaults = {}, required = [], dependents = [] } }) => {
      const [found] = company.db.schema.family(type);
      if (!found) return [type];

      return [...Object.keys(computed), ...Object.keys(defaults), ...required, ...dependents]
        .filter((key) => !key.startsWith('_') && !found.attributes.has(key) && !found.relationships.has(key))
        .map((key) => `${type}.${key}`);
    },
  );

  expect(unknown).toEqual([]);
});

it('defines each filter, sort, computed field and meta key once', () => {
  const names = resources.flatMap(({ type, rules }) =>
    (['filters', 'sorts', 'computed', 'meta'] as const).flatMap((kind) =>
      Object.keys(rules[kind] ?? {}).map((key) => `${type} ${kind} ${key}`),
    ),
  );

  expect(names.filter((name, index) => names.indexOf(name) !== index)).toEqual([]);
});

it('seeds shifts with the tractor that pulls their trailer, as the board of a trucker expects', () => {
  const odd = company.db
    .all('tender-job-schedule-shifts')
    .filter((shift) => shift.one('trailer') && shift.one('trailer.tractor') !== shift.one('tractor'));

  expect(odd).toEqual([]);
});
