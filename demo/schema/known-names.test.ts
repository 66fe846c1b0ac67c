import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { RecordCatalog } from '@core/store/record-catalog';
import { expect, it } from 'vitest';
import { ASSUMPTIONS, isAbout } from './assumptions';
import { declarationsOfRecords } from './declarations-of-records';
import { type KnownName, KnownNames } from './known-names';
import text from './known-names.txt?raw';
import { Schema } from './schema';

const { all } = new KnownNames(text);
const labelOf = ({ type, kind, name }: KnownName) => `${type} ${kind} ${name}`;
const schema = new Schema(declarationsOfRecords(new RecordCatalog(ALL_RECORD_TYPES)));

it('lists resources, and the names of each kind, in alphabetical order', () => {
  const misplaced = all.map(labelOf).flatMap((name, index, names) => {
    const before = names[index - 1];
    if (before === undefined || before < name) return [];
    return before === name ? `"${name}" is listed twice` : `"${name}" belongs before "${before}"`;
  });

  expect(misplaced).toEqual([]);
});

it('has every field that the record of a listed resource declares', () => {
  const names = new KnownNames(text);
  const listed = new Set(all.map(({ type }) => type));

  const unknown = schema.types
    .filter(({ type }) => listed.has(type))
    .flatMap((type) =>
      [...type.attributes.keys(), ...type.relationships.keys()]
        .filter((key) => !names.isCommon('field', key) && !names.find(type, 'field', key))
        .map((key) => `${type.type} field ${key}`),
    );

  expect(unknown, 'Look these up in the contract, and add them to known-names.txt').toEqual([]);
});

it('has its assumptions among those about the server, each beside its resource', () => {
  const unexplained = all
    .filter(({ certainty }) => certainty === 'assumed')
    .filter(({ type, name }) => !ASSUMPTIONS.some((row) => isAbout(row, type, name)))
    .map((entry) => `"${labelOf(entry)}" needs a row that names \`${entry.type}\` and \`${entry.name}\``);

  expect(unexplained, 'Explain these in the tables of docs/server').toEqual([]);
});

it('finds no filter among the assumptions that the server is known to take', () => {
  const plainRow = /^(?:`[\w-]+`(?:, | and )?)+ filter by (?:`[\w-]+`(?:, | and )?)+\.$/;
  const given = all.filter(({ kind, certainty }) => kind === 'filter' && certainty === 'given');

  const settled = ASSUMPTIONS.filter(({ text: row }) => plainRow.test(row)).flatMap((row) =>
    given
      .filter(({ type, name }) => isAbout(row, type, name))
      .map((entry) => `"${row.text}" assumes "${labelOf(entry)}"`),
  );

  expect(settled, 'These are no assumptions: known-names.txt has them without a "?"').toEqual([]);
});
