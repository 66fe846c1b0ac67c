import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { DEMO_USERS } from '@demo/demo-users';
import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addPlan } from '@demo/domains/plans/add-plan';
import { LineItemTree } from '@features/time-sheets/line-items/line-item-tree';
import { DEFAULT_MESSAGE } from '@session/guards/deny-admission';
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { LaborerDraft } from './form/laborer-draft';
import { LaborerHours } from './laborer-hours';

const LABORERS = '/browse/branches/1/customers/1/laborers';

test('a person gets two classifications and a credential; a retry doubles nothing; a removal deletes', async () => {
  const { user, demo, router } = await startApp({
    as: 'customer',
    at: `${LABORERS}/new`,
    prepare({ db }) {
      db.add('customer-memberships', {
        organization: 'Customer|1',
        kind: 'operations',
        user: db.add('users', { id: 901, name: 'Zora Quill' }),
      });
      // Zora's record from an earlier season.
      db.add('laborers', {
        user: 901,
        organization: 'Customer|1',
        'labor-classification': db.all('labor-classifications')[1],
        'external-laborer-id': 'Z-0',
        'is-active': false,
      });
    },
  });
  const [first = '', second = ''] = demo.db.all('labor-classifications').map((row) => row.text('name'));
  const held = (type: string) => demo.db.where(type, { user: demo.db.get('users', 901) });
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  async function classify(index: number, name: string) {
    await user.click(screen.getAllByRole('combobox', { name: 'Classification' }).at(index) ?? document.body);
    await user.click(await screen.findByRole('option', { name }));
  }

  await user.click(await screen.findByRole('combobox', { name: 'Member' }));
  await screen.findByText('Type at least 2 characters');
  await user.keyboard('zora');
  await user.click(await screen.findByRole('option', { name: 'Zora Quill' }));
  await user.type(screen.getByRole('textbox', { name: 'External ID' }), 'Z-1');
  await classify(0, first);
  await press('Add Classification');
  await classify(1, second);
  await pickOption(
    user,
    'Add a credential',
    new RegExp(demo.db.all('user-credential-classifications')[0]?.text('name') ?? ''),
  );
  demo.faults.add({
    method: 'POST',
    path: '/v1/user-credentials',
    status: 422,
    detail: 'Not today',
    times: 1,
  });
  await press('Save');
  await screen.findByText('Not today');
  expect(screen.queryByText('Laborer Added')).toBeNull();

  await press('Save');
  await screen.findByText('Laborer Added');
  expect(held('laborers').map((row) => row.text('external-laborer-id'))).toEqual(['Z-1', 'Z-1']);
  expect(held('user-credentials')).toHaveLength(1);
  await within(await screen.findByRole('navigation', { name: 'Laborers' })).findByRole('link', {
    name: 'Zora Quill',
  });

  for (const laborer of held('laborers')) addToCrew(addPlan(demo.db.get('job-sites', 1)), laborer);
  await user.click(await screen.findByRole('link', { name: 'Edit' }));
  await user.click((await screen.findAllByRole('button', { name: 'Remove' })).at(1) ?? document.body);
  const question = within(await screen.findByRole('alertdialog'));
  question.getByText(/ is still on the crews of 1 plan to come, next of .*\. Past crews/);
  await user.click(question.getByRole('button', { name: 'Remove' }));
  await press('Save');
  await waitFor(() => expect(router.current?.path).toBe(`${LABORERS}/901`));
  expect(held('laborers')).toHaveLength(1);
});

test('a new laborer gets their credential although the form is left while it is saved', async () => {
  const { user, demo } = await startApp({
    as: 'customer',
    at: `${LABORERS}/new?userId=901`,
    prepare: ({ db }) => db.add('users', { id: 901, name: 'Zora Quill' }),
  });
  const [trade, credential] = ['labor-classifications', 'user-credential-classifications'].map((type) =>
    demo.db.all(type)[0]?.text('name'),
  );
  await pickOption(user, 'Classification', trade ?? '');
  await pickOption(user, 'Add a credential', new RegExp(credential ?? ''));

  const release = demo.faults.hold({ method: 'POST', path: '/v1/laborers' });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('/v1/laborers'));
  cleanup();
  release();

  await waitFor(() => expect(demo.db.where('user-credentials', { user: 901 })).toHaveLength(1));
});

test.each([
  { who: 'comes back for the season', isActive: false, number: '', unitCount: 0 },
  { who: 'is one already', isActive: true, number: 'E-7', unitCount: 1 },
])('a new laborer who $who keeps the number and units of somebody at work alone', async (former) => {
  const { user, demo } = await startApp({
    as: 'customer',
    at: `${LABORERS}/new?userId=901`,
    prepare({ db }) {
      const laborer = db.add('laborers', {
        id: 902,
        user: db.add('users', { id: 901, name: 'Zora Quill' }),
        organization: 'Customer|1',
        'labor-classification': db.all('labor-classifications')[0],
        nickname: 'Zo',
        'external-laborer-id': 'E-7',
        'is-active': former.isActive,
      });
      db.add('business-unit-laborers', { laborer, 'business-unit': db.all('business-units')[0] });
    },
  });
  await pickOption(user, 'Classification', demo.db.all('labor-classifications')[0]?.text('name') ?? '');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await screen.findByText('Laborer Added');
  expect(demo.db.where('laborers', { user: 901 }).map((row) => row.id)).toEqual(['902']);
  const laborer = demo.db.get('laborers', 902);
  expect({ isActive: laborer.flag('is-active'), nickname: laborer.text('nickname') }).toEqual({
    isActive: true,
    nickname: 'Zo',
  });
  await waitFor(() => expect(laborer.many('business-unit-laborers')).toHaveLength(former.unitCount));
  expect(laborer.text('external-laborer-id')).toBe(former.number);
});

test('a laborer who is made active again is back on the list beside their page', async () => {
  const { user } = await startApp({
    as: 'customer',
    at: `${LABORERS}/901/edit`,
    prepare({ db }) {
      db.add('laborers', {
        user: db.add('users', { id: 901, name: 'Zora Quill' }),
        organization: 'Customer|1',
        'labor-classification': db.all('labor-classifications')[0],
        nickname: 'Zo',
        'is-active': false,
      });
    },
  });
  const pane = within(await screen.findByRole('navigation', { name: 'Laborers' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Active' }));
  expect(pane.queryByText('Zo')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await pane.findByText('Zo');
});

test('a laborer whose nickname is emptied goes by their own name again', async () => {
  const { user, visit } = await startApp({
    as: 'customer',
    at: `${LABORERS}/901/edit`,
    prepare: ({ db }) =>
      db.add('laborers', {
        user: db.add('users', { id: 901, name: 'Zora Quill' }),
        organization: 'Customer|1',
        nickname: 'Zo',
        'labor-classification': 1,
      }),
  });

  await user.clear(await screen.findByRole('textbox', { name: 'Nickname' }));
  await user.keyboard('{Enter}');
  await screen.findByRole('heading', { name: 'Schedule' });

  await visit(LABORERS);
  await within(await screen.findByRole('list', { name: 'Laborers' })).findByText('Zora Quill');
});

test("a laborer's form leaves alone the units in which a colleague has put them, and their own if the new one is refused", async () => {
  const { app, demo } = await startApp({ as: 'customer', at: LABORERS });
  const laborer = demo.db.add('laborers', { user: 1, organization: 'Customer|1', 'labor-classification': 1 });
  const put = (id: number) => {
    demo.db.add('business-units', { id, broker: 1, 'company-name': `Unit ${id}` });
    demo.db.add('business-unit-laborers', { laborer, 'business-unit': id });
  };

  put(801);
  const store = app.use(Store);
  const held = await store.find('laborer', laborer.id, { include: 'business-unit-laborers' });
  const draft = new LaborerDraft(app, { laborer: held });
  draft.businessUnitIds = [];
  draft.nickname = 'Ada';
  put(802);
  const save = () =>
    spawn(app, function* () {
      yield* draft.saveFor(yield* store.find('user', '1'), yield* store.find('customer', '1'));
    });
  const unitIds = () =>
    demo.db.where('business-unit-laborers', { laborer }).map((link) => link.one('business-unit')?.id);

  draft.businessUnitIds = ['803'];
  demo.faults.add({ method: 'POST', path: '/v1/business-unit-laborers', status: 422, times: 1 });
  await expect(save()).rejects.toThrow();
  expect(unitIds()).toEqual(['801', '802']);

  draft.businessUnitIds = [];
  await save();
  expect(unitIds()).toEqual(['802']);
});

test('a business unit takes a laborer in and lets them go, and the list narrows to those who match', async () => {
  const { user, demo, visit } = await startApp({
    as: 'customer',
    at: `${LABORERS}?view=business-units`,
    prepare({ db }) {
      for (const link of db.all('business-unit-laborers')) link.remove();
      db.add('business-units', { id: 801, broker: 1, 'company-name': 'Night Crew' });
      for (const name of ['Ada Ray', 'Bo Finn'])
        db.add('laborers', {
          user: db.add('users', { name }),
          nickname: name,
          organization: 'Customer|1',
          'labor-classification': 1,
        });
    },
  });
  const held = () =>
    demo.db.where('business-unit-laborers', { 'business-unit': demo.db.get('business-units', 801) });

  await pickOption(user, 'Add a laborer to Night Crew', /^Ada Ray/);
  await waitFor(() =>
    expect(held().map((link) => link.one('laborer')?.text('nickname'))).toEqual(['Ada Ray']),
  );

  await visit(`${LABORERS}?businessUnit=801`);
  await screen.findByRole('link', { name: 'Ada Ray' });
  expect(screen.queryByRole('link', { name: 'Bo Finn' })).toBeNull();
  await visit(`${LABORERS}?search=finn`);
  await screen.findByRole('link', { name: 'Bo Finn' });
  expect(screen.queryByRole('link', { name: 'Ada Ray' })).toBeNull();

  await visit(`${LABORERS}?view=business-units`);
  await user.click(await screen.findByRole('button', { name: /^Remove/ }));
  await user.click(screen.getByRole('button', { name: /^Confirm/ }));
  await waitFor(() => expect(held()).toEqual([]));
});

test("the hours of a person's time sheets add up, whichever of their classifications they worked in, and also for a plan without a start time", async () => {
  await startApp({
    as: 'customer',
    at: `${LABORERS}?view=hours&search=zora`,
    prepare({ db }) {
      const user = db.add('users', { name: 'Zora Quill' });
      for (const [trade, endAt, startTime] of [
        [1, '2031-05-14T20:00Z', '07:00'],
        [2, '2031-05-14T16:30Z', null],
      ] as const) {
        const laborer = {
          user,
          organization: 'Customer|1',
          nickname: 'Zora Quill',
          'labor-classification': trade,
        };
        const subject = db.add('labor-requirements', {
          'job-production-plan': addPlan(db.get('job-sites', 1), {
            status: 'complete',
            'start-time': startTime,
          }),
          'resource-classification': trade,
          resource: db.add('laborers', laborer),
        });
        db.add('time-sheets', {
          subject,
          'start-at': '2031-05-14T12:00Z',
          'end-at': endAt,
          'break-minutes': 30,
        });
      }
    },
  });

  const row = (await screen.findByRole('link', { name: 'Zora Quill' })).closest('tr');
  expect([...(row?.cells ?? [])].slice(-2).map((cell) => cell.textContent)).toEqual(['2', '11.50']);
});

test('a foreman sees the laborers but changes none of them', async () => {
  const { visit, demo, app } = await startApp({
    as: 'customer',
    at: `${LABORERS}?view=business-units`,
    prepare({ db }) {
      db.add('business-units', { broker: 1, 'company-name': 'Night Crew' });
      for (const membership of db.where('memberships', { user: db.get('users', DEMO_USERS.customer.id) }))
        membership.set({ kind: 'operations' });
    },
  });
  const laborer = demo.db.where('laborers', { organization: 'Customer|1' })[0];

  await screen.findByText('Night Crew');
  expect(screen.queryByRole('combobox', { name: /^Add a laborer/ })).toBeNull();

  await visit(`${LABORERS}/${laborer?.one('user')?.id}`);
  await screen.findByRole('heading', { name: 'Schedule' });
  expect(screen.queryByRole('switch', { name: 'Assignment options' })).toBeNull();
  expect(screen.queryByRole('button', { name: 'Add Time Off' })).toBeNull();

  await visit(`${LABORERS}/${laborer?.one('user')?.id}/edit`);
  await waitFor(() => expect(flashTexts(app).join()).toContain(DEFAULT_MESSAGE));
});

test.each<[string, (user: UserEvent) => Promise<void>]>([
  ['is inactive', async (user) => user.click(await screen.findByRole('checkbox', { name: /active/i }))],
  ['was promoted', (user) => pickOption(user, /^Classification/, 'Operator')],
])('whoever notes that a laborer %s is told of the crews on which they stay', async (_, change) => {
  const { user } = await startApp({
    as: 'customer',
    at: `${LABORERS}/901/edit`,
    prepare({ db }) {
      const person = db.add('users', { id: 901, name: 'Zora Quill' });
      const laborer = db.add('laborers', {
        user: person,
        organization: 'Customer|1',
        nickname: 'Zora',
        'labor-classification': 1,
      });
      for (const plan of [
        { 'start-on': '2031-05-15', 'start-time': null, 'job-name': 'Oak Lane' },
        { 'start-on': '2031-05-14', 'start-time': null, 'job-name': 'Elm Court' },
      ])
        addToCrew(addPlan(db.get('job-sites', 1), plan), laborer);
    },
  });

  await change(user);
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText(/^Zora is still on the crews of 2 plans to come, next of Elm Court on Wed, May 14/);
});

test('the hours of a rejected time sheet count neither for the laborer nor among the line items', async () => {
  const { show, store, demo } = await startPiece();
  const { db } = demo;
  const laborer = db.add('laborers', { user: 1, nickname: 'Sam', organization: 'Customer|1' });
  const times = { 'start-at': db.calendar.at(0, '06:00'), 'end-at': db.calendar.at(0, '14:30') };
  const lines = ['approved', 'rejected'].map((status) => {
    const subject = addToCrew(addPlan(db.get('job-sites', 1), { status: 'approved' }), laborer);
    return db.add('time-sheet-line-items', {
      'time-sheet': db.add('time-sheets', { subject, status, ...times }),
      ...times,
    });
  });
  const lineItems = await store.query('time-sheet-line-item', {
    filter: { id: lines.map(({ id }) => id).join(',') },
    include: 'time-sheet.labor-requirement.resource',
  });

  show(
    <>
      <LaborerHours customerId="1" laborers={[await store.find('laborer', laborer.id)]} />
      <LineItemTree title="Line Items" lineItems={lineItems} all={lineItems} groupBy={['resources']} />
    </>,
  );

  for (const [name, sheets] of [
    ['Hours on Time Sheets', '1'],
    ['Line Items', '2'],
  ]) {
    const row = within(await screen.findByRole('table', { name })).findByRole('row', { name: /Sam/ });
    const cells = within(await row).getAllByRole('cell');
    expect(cells.slice(-2).map((cell) => cell.textContent)).toEqual([sheets, '8.50']);
  }
});
