import type { WritableValues } from '@core/reactive/assign';
import { belongsTo, boolean, number, string } from '@core/store/fields';
import * as sampleRecords from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { saveValues } from '../persistence/save-values';
import { record } from '../records/record';
import type { OutgoingResource } from '../server/document';

class Bookshop extends record('bookshop', {
  name: string,
  motto: string,
  street: string({ sentWith: 'address' }),
  town: string({ sentWith: 'address' }),
  rank: number({ sent: 'whenSet' }),
  skipsNameCheck: boolean({ sent: 'whileOn' }),
  checksStock: boolean({ sent: 'whileOff' }),
  patron: belongsTo('author'),
}) {}

declare module '@core/store/record-types' {
  interface RecordTypes {
    bookshop: Bookshop;
  }
}

const HELD = {
  name: 'Folio',
  motto: null,
  street: '1 Elm Street',
  town: 'Joliet',
  rank: 2,
  'skips-name-check': false,
  'checks-stock': true,
};
const patron = (id: string) => ({ data: { type: 'authors', id } });

/** `typed` contains the values that the user has edited. */
function bookshop(typed: WritableValues<Bookshop> = {}) {
  const { store, nextRequest } = scriptedStore([...Object.values(sampleRecords), Bookshop]);
  const data = { type: 'bookshops', id: '1', attributes: HELD, relationships: { patron: patron('4') } };
  const [shop] = store.push({ data }) as [Bookshop];
  Object.assign(shop, typed);

  /** Returns the fields that the save has sent. */
  return async function save(values?: WritableValues<Bookshop>) {
    const run = saveValues(shop, values);
    const request = await nextRequest();
    await request.respond(undefined, 204);
    await run;

    const { attributes, relationships } = (request.body as { data: OutgoingResource }).data;
    return { ...attributes, ...relationships };
  };
}

test.each<[string, WritableValues<Bookshop>, object]>([
  ['nothing', {}, {}],
  ['an attribute', { name: 'Quarto' }, { name: 'Quarto' }],
  ['a link', { patronId: '5' }, { patron: patron('5') }],
  ['cleared fields', { name: null, patron: null }, { name: null, patron: { data: null } }],
  ['what the record seems to have', { name: 'Folio', patronId: '4' }, { name: 'Folio', patron: patron('4') }],
  ['one of a group', { town: 'Aurora' }, { street: '1 Elm Street', town: 'Aurora' }],
  ['a request that equals the last one', { rank: 2 }, { rank: 2 }],
])('an update of %s sends exactly that, and once', async (_, values, sent) => {
  const save = bookshop();

  expect(await save(values)).toEqual(sent);
  expect(await save({})).toEqual({});
});

test('given values go out without what is half typed on the same record, which stays there', async () => {
  const save = bookshop({ name: 'Fol', town: 'Jo', patronId: '5' });

  const sent = { motto: 'Read', street: '2 Elm Street', town: 'Joliet' };
  expect(await save({ motto: 'Read', street: '2 Elm Street' })).toEqual(sent);
  expect(await save()).toEqual({ name: 'Fol', street: '2 Elm Street', town: 'Jo', patron: patron('5') });
});

test('a check stays waived for as long as its flag says so', async () => {
  const save = bookshop();

  await save({ skipsNameCheck: true, checksStock: false });
  expect(await save({})).toEqual({ 'skips-name-check': true, 'checks-stock': false });

  await save({ skipsNameCheck: false, checksStock: true });
  expect(await save({})).toEqual({});
});
