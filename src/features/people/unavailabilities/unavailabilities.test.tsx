import { spawn } from '@core/tasks/spawn';
import { DEMO_USERS } from '@demo/demo-users';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { pageOfResource } from './resource';
import { UnavailabilityDialog } from './unavailability-dialog';

test('one absence is entered for a person and a machine, and a second try after a refusal makes no twin', async () => {
  const { app, user, demo } = await startApp({ at: '/browse/branches/1/customers/1/unavailabilities' });
  const member = demo.db.where('laborers', { organization: 'Customer|1' })[0]?.one('user');
  const laborer = demo.db.add('laborers', { user: member, nickname: 'Aaron', organization: 'Customer|1' });
  const entered = () => demo.db.where('resource-unavailabilities', { description: 'Training' });

  await user.click(await screen.findByRole('button', { name: 'Add Time Off' }));
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await screen.findByText('Choose a laborer or a piece of equipment.');

  await pickOption(user, 'Laborers', /^Aaron/);
  await user.keyboard('{Escape}');
  await pickOption(user, 'Equipment', /Paver 1/);
  await user.keyboard('{Escape}');
  await user.type(screen.getByRole('textbox', { name: 'Description' }), 'Training');

  const machine = demo.db.where('equipments', { nickname: 'Paver 1', organization: 'Customer|1' })[0];
  const { id = '', stored = {} } = machine ?? {};
  machine?.remove();
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await within(screen.getByRole('dialog')).findByText(/Paver 1 .*: /);
  expect(entered()).toHaveLength(1);

  demo.db.add('equipments', { id, nickname: stored.nickname, organization: 'Customer|1' });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByText(`${laborer.one('user')?.text('name')}, Paver 1`);
  expect(entered().map((row) => row.one('resource')?.type)).toEqual(['users', 'equipments']);
  expect(flashTexts(app)).toEqual(['Time off added from Jun 10, 2026.']);
});

test.each([
  ['1', '5', '13:00', '17:00'],
  ['7', '11', '07:00', '11:00'],
])('time off on a later day from "%s" until "%s" is by day', async (from, until, startAt, endAt) => {
  const { show, store, user, demo } = await startPiece();
  const resource = await store.find('user', '1');
  show(<UnavailabilityDialog resource={resource} onClose={() => {}} />);

  for (const [label, text] of [
    ['From: date', '6/12'],
    ['From: time', from],
    ['Until: time', until],
  ] as const) {
    await user.clear(screen.getByLabelText(label));
    await user.type(screen.getByLabelText(label), `${text}{Tab}`);
  }
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => {
    const absence = demo.db.all('resource-unavailabilities').at(-1);
    expect([absence?.text('start-at'), absence?.text('end-at')]).toEqual([
      demo.db.calendar.at('2026-06-12', startAt),
      demo.db.calendar.at('2026-06-12', endAt),
    ]);
  });
});

test.each([
  ['user', 'seller-operations-contact', /^Dale Kowalczyk still has \d shifts at that time, from Wed, Jun 10/],
  ['trailer', 'trailer', /^Trailer 1004 still has 1 shift at that time/],
  ['tractor', 'tractor', /^Tractor 104 still has 1 shift at that time/],
] as const)(
  'whoever enters that a %s is away reads which shifts still have it',
  async (type, link, notice) => {
    const { app, show, store, user, demo } = await startPiece({ as: 'trucker' });
    const [shift] = demo.db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 });
    const resource = await store.find(type, shift?.one(link)?.id ?? '');
    const dialog = show(<UnavailabilityDialog resource={resource} onClose={() => dialog.unmount()} />);

    await user.click(screen.getByRole('button', { name: 'Create' }));
    await waitFor(() => expect(flashTexts(app)).toEqual([expect.stringMatching(notice)]));
  },
);

test('an absence at night that is put off by an hour stays at night', async () => {
  const { show, store, user, demo } = await startPiece();
  const { calendar } = demo.db;
  const row = demo.db.add('resource-unavailabilities', {
    resource: demo.db.get('users', 1),
    'start-at': calendar.at('2026-06-10', '19:00'),
    'end-at': calendar.at('2026-06-11', '05:00'),
  });
  const period = await store.find('resource-unavailability', row.id);
  show(<UnavailabilityDialog period={period} onClose={() => {}} />);

  for (const [label, text] of [
    ['From: time', '8'],
    ['Until: time', '6'],
  ] as const) {
    await user.clear(screen.getByLabelText(label));
    await user.type(screen.getByLabelText(label), `${text}{Tab}`);
  }
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() =>
    expect([row.text('start-at'), row.text('end-at')]).toEqual([
      calendar.at('2026-06-10', '20:00'),
      calendar.at('2026-06-11', '06:00'),
    ]),
  );
});

test('an absence is entered for everybody who was chosen, although the page is left meanwhile', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/customers/1/unavailabilities' });
  for (const nickname of ['Aaron', 'Abby']) {
    const member = demo.db.add('users', { name: nickname });
    demo.db.add('laborers', { user: member, nickname, organization: 'Customer|1' });
  }

  await user.click(await screen.findByRole('button', { name: 'Add Time Off' }));
  await pickOption(user, 'Laborers', /^Aaron/);
  await user.keyboard('{Escape}');
  await pickOption(user, 'Laborers', /^Abby/);
  await user.keyboard('{Escape}');
  await user.type(screen.getByRole('textbox', { name: 'Description' }), 'Training');

  const release = demo.faults.hold({ method: 'POST', path: '/v1/resource-unavailabilities' });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => {
    const sent = demo.requests.filter(({ method }) => method === 'POST').map(({ address }) => address);
    expect(sent).toContain('/v1/resource-unavailabilities');
  });
  cleanup();
  release();

  await waitFor(() =>
    expect(demo.db.where('resource-unavailabilities', { description: 'Training' })).toHaveLength(2),
  );
});

test('a morning off that is put off by a day is over at noon, too', async () => {
  const { show, store, user, demo } = await startPiece();
  const { calendar } = demo.db;
  const row = demo.db.add('resource-unavailabilities', {
    resource: demo.db.get('users', 1),
    'start-at': calendar.at('2026-06-11', '06:00'),
    'end-at': calendar.at('2026-06-11', '12:00'),
  });
  const period = await store.find('resource-unavailability', row.id);
  show(<UnavailabilityDialog period={period} onClose={() => {}} />);

  await user.clear(screen.getByLabelText('From: date'));
  await user.type(screen.getByLabelText('From: date'), '6/12{Tab}');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() =>
    expect([row.text('start-at'), row.text('end-at')]).toEqual([
      calendar.at('2026-06-12', '06:00'),
      calendar.at('2026-06-12', '12:00'),
    ]),
  );
});

test('after a start that was too late, an absence does not last until then', async () => {
  const { user } = await startApp({ at: '/browse/branches/1/customers/1/unavailabilities' });
  await user.click(await screen.findByRole('button', { name: 'Add Time Off' }));
  const day = (name: string) => screen.getByRole('textbox', { name: `${name}: date` });
  const enter = async (name: string, text: string) => {
    await user.clear(day(name));
    await user.type(day(name), `${text}{Tab}`);
  };

  await enter('From', '6/25');
  await enter('From', '6/15');
  expect(day('Until')).toHaveValue('2026-06-15');

  await enter('Until', '6/17');
  await enter('From', '6/16');
  expect(day('Until')).toHaveValue('2026-06-17');
});

test('a machine that is out of service until nobody knows when does not count as repaired tonight', async () => {
  const { show, store, user, demo } = await startPiece();
  const before = demo.db.all('resource-unavailabilities').length;
  show(<UnavailabilityDialog resource={await store.find('equipment', '1')} onClose={() => {}} />);

  await user.clear(screen.getByLabelText('Until: date'));
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findAllByText(/must be present|can't be blank|cannot be blank/i);
  expect(demo.db.all('resource-unavailabilities')).toHaveLength(before);
});

test.each([
  ['17:00', '7', '07:00'],
  ['05:00', '6', '06:00'],
])('an absence until %s that lasts until the next day at "%s" ends at %s', async (until, typed, newEnd) => {
  const { show, store, user, demo } = await startPiece();
  const { calendar } = demo.db;
  const row = demo.db.add('resource-unavailabilities', {
    resource: demo.db.get('equipments', 1),
    'start-at': calendar.at('2026-06-09', '19:00'),
    'end-at': calendar.at('2026-06-10', until),
  });
  show(
    <UnavailabilityDialog period={await store.find('resource-unavailability', row.id)} onClose={() => {}} />,
  );

  for (const [label, text] of [
    ['Until: date', '6/11'],
    ['Until: time', typed],
  ] as const) {
    await user.clear(screen.getByLabelText(label));
    await user.type(screen.getByLabelText(label), `${text}{Tab}`);
  }
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(row.text('end-at')).toBe(calendar.at('2026-06-11', newEnd)));
});

test('time off that is added for a Monday of next week ends on that Monday', async () => {
  const { user } = await startApp({ at: '/browse/branches/1/customers/1/unavailabilities' });
  await user.click(await screen.findByRole('button', { name: 'Next week' }));
  await user.click(screen.getByRole('button', { name: 'Add Time Off' }));

  const from = screen.getByRole('textbox', { name: 'From: date' });
  expect(from).toHaveValue('2026-06-17');
  await user.clear(from);
  await user.type(from, '6/15{Tab}');
  expect(screen.getByRole('textbox', { name: 'Until: date' })).toHaveValue('2026-06-15');
});

test('a summer vacation that is entered in January is that of the coming summer', async () => {
  const { show, store, user, demo } = await startPiece({ now: new Date('2027-01-11T15:00:00Z') });
  show(<UnavailabilityDialog resource={await store.find('user', '1')} onClose={() => {}} />);

  for (const [label, text] of [
    ['From: date', '8/9'],
    ['Until: date', '8/20'],
  ] as const) {
    await user.clear(screen.getByLabelText(label));
    await user.type(screen.getByLabelText(label), `${text}{Tab}`);
  }
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => {
    const absence = demo.db.all('resource-unavailabilities').at(-1);
    expect([absence?.text('start-at'), absence?.text('end-at')]).toEqual([
      demo.db.calendar.at('2027-08-09', '00:00'),
      demo.db.calendar.at('2027-08-20', '23:59'),
    ]);
  });
});

test('the address can limit the absences to machines, and a second press shows the people again', async () => {
  const { user, router } = await startApp({
    at: '/browse/branches/1/customers/1/unavailabilities?resource=equipment',
    prepare({ db }) {
      const add = (resource: unknown, description: string) =>
        db.add('resource-unavailabilities', {
          resource,
          description,
          'start-at': db.calendar.at(0),
          'end-at': db.calendar.at(1),
        });
      add(db.add('equipments', { nickname: 'Paver', organization: 'Customer|1' }), 'In the shop');
      add(db.where('laborers', { organization: 'Customer|1' })[0]?.one('user'), 'On leave');
    },
  });
  await screen.findAllByText('In the shop');
  expect(screen.queryByText('On leave')).toBeNull();

  await user.click(screen.getByRole('radio', { name: 'Equipment' }));
  await screen.findAllByText('On leave');
  expect(router.current?.query.resource).toBeUndefined();
});

test('absences stay in sight while they load again, but not under other weeks that cannot be loaded', async () => {
  const { app, user, demo } = await startApp({
    at: '/browse/branches/1/customers/1/unavailabilities',
    prepare: ({ db }) =>
      db.add('resource-unavailabilities', {
        resource: db.add('equipments', { nickname: 'Paver', organization: 'Customer|1' }),
        description: 'In the shop',
        'start-at': db.calendar.at(0),
        'end-at': db.calendar.at(1),
      }),
  });
  await screen.findAllByText('In the shop');

  demo.db
    .where('resource-unavailabilities', { description: 'In the shop' })[0]
    ?.set({ description: 'At the dealer' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findAllByText('At the dealer');

  const loads = () =>
    demo.requests.filter(({ address }) => address.startsWith('/v1/resource-unavailabilities')).length;
  const loadsBefore = loads();
  const release = demo.faults.hold({ path: '/v1/resource-unavailabilities' });
  await user.click(screen.getByRole('button', { name: 'Add Time Off' }));
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Cancel' }));
  await waitFor(() => expect(loads()).toBeGreaterThan(loadsBefore));
  expect(screen.getAllByText('At the dealer')).not.toEqual([]);
  release();

  demo.faults.add({ path: '/v1/resource-unavailabilities', status: 500, detail: 'Out of order' });
  await user.click(screen.getByRole('button', { name: 'Next week' }));

  await screen.findByText(/Out of order/);
  expect(screen.queryByText('At the dealer')).toBeNull();
});

test('a trucker marks a trailer unavailable, sees who changed that, and deletes it again', async () => {
  const { user, demo } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/unavailabilities',
  });
  const trailer = demo.db.add('trailers', { trucker: 1, number: '000-A' });

  await user.click(await screen.findByRole('radio', { name: 'Trailers' }));
  await pickOption(user, 'Trailer', '000-A');
  await user.click(await screen.findByRole('button', { name: 'Take Out of Service' }));
  await user.click(await screen.findByRole('button', { name: 'Create' }));

  await screen.findByText(/, all day$/);
  expect(trailer.many('resource-unavailabilities')).toHaveLength(1);

  await user.click(screen.getByRole('button', { name: /^Edit/ }));
  await user.type(screen.getByRole('textbox', { name: 'Description' }), 'New brakes');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(new RegExp(`^Changed by ${DEMO_USERS.trucker.name}`));

  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(trailer.many('resource-unavailabilities')).toHaveLength(0));
});

test('a tractor that a colleague has taken out of service is shown so when its page opens again', async () => {
  const tractor = '/browse/branches/1/truckers/1/equipment/tractors/1';
  const { demo, visit } = await startApp({ as: 'trucker', at: tractor });
  const row = demo.db.get('tractors', 1);
  await screen.findByText('Always available');
  await visit('/browse/branches/1/truckers/1');

  const { calendar } = demo.db;
  demo.db.add('resource-unavailabilities', {
    resource: row,
    'start-at': calendar.minutesAfter(-60),
    'end-at': calendar.minutesAfter(600),
    description: 'New brakes',
  });
  await visit(tractor);
  await screen.findByText('New brakes');
});

test("a vehicle's and a machine's page lie under their owner, which need not be loaded", async () => {
  const { store, demo } = await startServices();
  const pageOf = async (type: 'trailer' | 'equipment', id: string) => {
    const resource = await store.find(type, id);
    return (await spawn(store, () => pageOfResource(resource))).params;
  };
  const trailer = demo.db.add('trailers', { trucker: 1 });
  const machine = demo.db.add('equipments', { organization: 'Customer|1' });

  expect(await pageOf('trailer', trailer.id)).toEqual({
    branch_id: '1',
    trucker_id: '1',
    trailer_id: trailer.id,
  });
  expect(await pageOf('equipment', machine.id)).toEqual({
    branch_id: '1',
    customer_id: '1',
    equipment_id: machine.id,
  });
});

test('a branch sees who and what is away at all of its companies, and narrows it to one kind', async () => {
  const { user, router } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/unavailabilities?resource=trailer',
    prepare({ db }) {
      for (const period of db.all('resource-unavailabilities')) period.remove();

      const { calendar } = db;
      const foreign = db.where('truckers', { broker: 2 })[0];
      for (const [resource, description] of [
        [db.where('trailers', { trucker: 1 })[0], 'Brakes'],
        [db.where('equipments', { organization: 'Customer|1' })[0], 'New tracks'],
        [db.get('users', DEMO_USERS.driver.id), 'Wedding'],
        [db.add('trailers', { number: 'X-1', trucker: foreign }), 'Elsewhere'],
      ] as const)
        db.add('resource-unavailabilities', {
          resource,
          description,
          'start-at': calendar.at(0, '08:00'),
          'end-at': calendar.at(0, '15:00'),
        });
    },
  });
  const list = await screen.findByRole('list', { name: 'Time off' });
  expect(within(list).getAllByRole('listitem')).toHaveLength(1);
  expect(list).toHaveTextContent('Brakes');

  await user.click(screen.getByRole('radio', { name: 'Trailers' }));
  await waitFor(() =>
    expect(within(screen.getByRole('list', { name: 'Time off' })).getAllByRole('listitem')).toHaveLength(3),
  );
  expect(router.current?.query.resource).toBeUndefined();
});
