import { smallCompany } from '@demo/server/small-company.fixture';
import { expect, it } from 'vitest';
import { kindOfControl } from './kind-of-control';
import { makeTextsHostile, typesByHostileText } from './make-texts-hostile';

it('gives the like controls of all rows one kind, and different controls of a row different ones', () => {
  const { db } = smallCompany();
  makeTextsHostile(db);
  const [first, second] = db.all('customers').map((row) => row.text('company-name'));
  const kindOf = (name: string) => kindOfControl(name, typesByHostileText(db));

  expect(first).not.toBe(second);
  expect(kindOf(`Edit ${first}`)).toBe('Edit customers');
  expect(kindOf(`Edit ${second}`)).toBe('Edit customers');
  expect(kindOf(`Delete ${first}`)).toBe('Delete customers');
  expect(kindOf(`${second}`)).toBe('customers');
  expect(kindOf('12 shifts')).toBe('shifts');
});
