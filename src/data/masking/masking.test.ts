import { json, string } from '@core/store/fields';
import { LocalSettings } from '@platform/storage/local-settings';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { saveValues } from '../persistence/save-values';
import { record } from '../records/record';
import { FAKE_KINDS, getNameFakerType } from './fake-kinds';
import { Masking } from './masking';

class Publisher extends record('publisher', {
  companyName: string,
  emailAddress: string,
  address: string,
  motto: string,
  contacts: json<{ name: string; user_id: number }[]>(),
}) {}

declare module '@core/store/record-types' {
  interface RecordTypes {
    publisher: Publisher;
  }
}

function hiding() {
  const scripted = scriptedStore([Publisher]);
  scripted.app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true);
  return { ...scripted, masking: scripted.app.use(Masking) };
}

test('records receive only fakes, and a save sends none of them', async () => {
  const { store, nextRequest } = hiding();
  const attributes = {
    'company-name': 'Real Paving',
    'email-address': 'real@example.com',
    address: '',
    motto: 'On',
  };
  const run = store.find('publisher', '1');
  await (await nextRequest()).respond({ data: { type: 'publishers', id: '1', attributes } });

  const publisher = await run;
  expect(publisher.companyName).toMatch(/^(?!Real Paving)[A-Z]/);
  expect(publisher.emailAddress).toMatch(/^(?!real@).+@/);

  const { companyName, address, motto } = publisher;
  saveValues(publisher, { companyName, address, motto, emailAddress: 'new@example.com' }).markAsHandled();
  expect((await nextRequest()).body).toEqual({
    data: {
      type: 'publishers',
      id: '1',
      attributes: {
        'company-name': 'Real Paving',
        'email-address': 'new@example.com',
        address: '',
        motto: 'On',
      },
    },
  });
});

test('a field that takes a fake over from another record is saved with the real value', async () => {
  const { store, nextRequest } = hiding();
  const contacts = [{ name: 'Ann Lee', user_id: 4 }];
  const run = store.find('publisher', '1');
  const attributes = { 'company-name': 'Real Paving', contacts };
  await (await nextRequest()).respond({ data: { type: 'publishers', id: '1', attributes } });

  const { companyName, contacts: taken } = await run;
  const copy = store.create('publisher', {
    motto: companyName,
    contacts: [...(taken ?? []), { name: 'Typed', user_id: 5 }],
  });
  copy.save().cancel();
  expect((await nextRequest()).body).toMatchObject({
    data: {
      attributes: { motto: 'Real Paving', contacts: [...contacts, { name: 'Typed', user_id: 5 }] },
    },
  });

  store.query('publisher', { filter: { motto: companyName } }).markAsHandled();
  expect((await nextRequest()).line).toContain('filter[motto]=Real Paving');
});

test('people inside a list or the meta are masked too, and the list is not saved back', async () => {
  const { store, masking, nextRequest } = hiding();
  const contacts = [{ name: 'Ann Lee', user_id: 4 }];
  const run = store.find('publisher', '1');
  await (
    await nextRequest()
  ).respond({ data: { type: 'publishers', id: '1', attributes: { contacts }, meta: { contacts } } });

  const publisher = await run;
  const masked = [{ name: masking.mock('name', 'Ann Lee'), user_id: 4 }];
  expect([publisher.contacts, publisher.meta]).toEqual([masked, { contacts: masked }]);

  publisher.save().cancel();
  expect((await nextRequest()).body).toEqual({ data: { type: 'publishers', id: '1' } });
});

test('a fake is stable and can be turned back', async () => {
  const { masking } = hiding();
  expect(masking.mock('name', 'Ann Lee')).not.toContain('Ann');
  await masking.prepare();

  const fake = masking.mock('materialType', 'Gravle:Sand');
  expect(fake).toMatch(/^Gravel:Sand:OVAN([2-6]\d|70)$/);
  expect(masking.mock('material-type', 'Gravle:Sand')).toBe(fake);
  expect([masking.unMock(fake), masking.unMock('Other')]).toEqual(['Gravle:Sand', 'Other']);
  const sands = Array.from({ length: 60 }, (_, number) => `Sand ${number}`);
  expect(sands.map((real) => masking.unMock(masking.mock('material-type', real)))).toEqual(sands);
  expect(masking.unMock(`Meeting: ${fake} | 26`)).toBe('Meeting: Gravle:Sand | 26');
  expect([masking.mock('name', null), masking.shown('job_number', '12')]).toEqual([null, '12']);
  expect(masking.shown('truckerName', 'Real')).toBe(masking.mock('company-name', 'Real'));
  expect(getNameFakerType('planner_name')).toBe('name');
  expect(masking.mock('image-file-name', 'Real Paving.pdf')).toMatch(/^(?!Real).+\.pdf$/);

  for (const kind of Object.keys(FAKE_KINDS))
    expect(masking.mock(kind, 'Secret')).toMatch(/^(?!.*(Secret|\{\{|undefined))./);
});

test('names in meta are masked whatever their shape, and ids are not', async () => {
  const { masking } = hiding();
  await masking.prepare();
  const meta = (name: string, company: string) => ({
    accepted_shift_assignment: { driver_name: name, trucker_company_name: company, trailer_number: '12' },
    team_member_options: [['4', name, 'planner']],
    planner_options: [{ id: 4, name }],
    public_praise_received_by_options: [{ user_id: 4, user_name: name }],
    version_changes: [{ id: 1, user: { name }, changes: { company_name: [null, company], tons: [10, 20] } }],
  });
  expect(masking.shownMeta({ logo_svg: '<svg id="real" />' }).logo_svg).toMatch(/^<svg (?!id="real")/);

  expect(masking.shownMeta(meta('Ann Lee', 'Real Hauling'))).toEqual(
    meta(masking.mock('name', 'Ann Lee'), masking.mock('company-name', 'Real Hauling')),
  );
});
