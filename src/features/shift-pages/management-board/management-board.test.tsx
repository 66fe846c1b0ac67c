import { QueryAll } from '@data/loading/query-all';
import { PageRefresh } from '@data/polling/page-refresh';
import type { Row } from '@demo/database/row';
import { DEMO_USERS, emailAddressOf } from '@demo/demo-users';
import { addMember, driversOf } from '@demo/domains/people/members';
import { putOff } from '@demo/domains/plan-changes/put-off';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { IdleDetector } from '@platform/idle/idle-detector';
import { LocalSettings } from '@platform/storage/local-settings';
import { act, screen, waitFor, within } from '@testing-library/react';
import { dragByKeys } from '@testing/drag-by-keys';
import { flashTexts } from '@testing/flash-texts';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { overlapsOf } from './cards/overlaps';

const BOARD = '/browse/branches/1/truckers/1/shifts/management';
const DRIVER = 'seller-operations-contact';

/** Today's patching job has an assigned shift at 6:00 PM, then a drafted, a refused and an open one. */
async function start(query = '', prepare?: AppOptions['prepare']) {
  const started = await startApp({
    as: 'trucker',
    at: `${BOARD}${query}`,
    prepare,
  });
  const { db, requests } = started.demo;
  const [plan] = db.where('job-production-plans', {
    'job-name': 'Evening Patching',
    'start-on': db.calendar.day(0),
  });
  const [tender] = db.where('broker-tenders', { job: plan?.one('zombie-job'), status: 'accepted' });
  const [assigned, drafted, refused, open] = (tender as Row).many('tender-job-schedule-shifts') as [
    Row,
    Row,
    Row,
    Row,
  ];
  await screen.findByRole('list', { name: /Evening Patching/ });

  return {
    ...started,
    shifts: { assigned, drafted, refused, open },
    driver: assigned.one(DRIVER) as Row,
    trailer: assigned.one('trailer') as Row,
    asked: (text: string) =>
      requests.map(({ address }) => decodeURIComponent(address)).filter((each) => each.includes(text)),
  };
}

function cardAt(time: string) {
  const handle = screen.getByRole('button', { name: new RegExp(`Pick up ${time}.*PM.* Evening Patching`) });
  return within(handle.closest('li') as HTMLElement);
}

test('a trailer that is out of service is not offered, and any other will do where no class is asked for', async () => {
  const { user } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/shifts/management?perspective=trailers',
    prepare({ db }) {
      db.where('trailers', { number: '1001' })[0]?.set({ 'in-service': false });
      for (const row of db.all('lineup-job-schedule-shifts')) row.set({ 'trailer-classification': null });
      for (const row of db.all('tender-job-schedule-shifts'))
        row.set({ 'lineup-trailer-classification': null });
      for (const row of db.all('job-production-plan-trailer-classifications')) row.remove();
    },
  });

  const trailers = await screen.findByRole('list', { name: 'Trailers' });
  expect(trailers).toHaveTextContent('Trailer 1002');
  expect(trailers).not.toHaveTextContent('Trailer 1001');

  const [slot] = await screen.findAllByRole('button', { name: 'Add trailer' });
  await user.click(slot as HTMLElement);
  const choices = within(await screen.findByRole('dialog'));
  await choices.findByText('1002');
  expect(choices.queryByText('Other class')).toBeNull();
});

test('the board of a new trucker leads to the page on which its trailers are added', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const { id } = demo.db.add('truckers', { 'company-name': 'Bighorn Hauling', broker: 1 });
  await visit(`/browse/branches/1/truckers/${id}/shifts/management?perspective=trailers`);

  await screen.findByText('No trailers in service');
  expect(within(screen.getByRole('main')).getByRole('link', { name: 'Trailers' })).toBeVisible();
});

test('the details of a shift name the trailer classes that will do as well as the one that is asked for', async () => {
  const { user, demo, shifts } = await start();
  const plan = shifts.open.one('job-schedule-shift.job.job-production-plan') as Row;
  const { id } = demo.db.add('trailer-classifications', { name: 'Quad Axle' });
  for (const row of plan.many('job-production-plan-trailer-classifications'))
    row.set({ 'trailer-classification-equivalent-ids': [Number(id)] });

  await user.click(cardAt('6:30').getByRole('button', { name: /^Actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Details and Parking' }));

  const asked = shifts.open.one('lineup-trailer-classification')?.text('name');
  await screen.findByText(`${asked}, or Quad Axle`);
});

test('a flexible shift is moved only within the hours that were agreed for it', async () => {
  const { user, demo, shifts } = await start('', ({ db }) => {
    for (const shift of db.all('job-schedule-shifts'))
      shift.set({
        'is-flexible': true,
        'start-at-min': shift.get('start-at'),
        'start-at-max': db.calendar.minutesAfter(60, shift.text('start-at')),
      });
  });
  const { calendar } = demo.db;
  const planned = shifts.open.one('job-schedule-shift') as Row;
  await user.click(cardAt('6:30').getByRole('button', { name: /^Actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Details and Parking' }));
  await user.click(await screen.findByRole('button', { name: /^Edit Start time/ }));

  const time = screen.getByRole('textbox', { name: 'Start time: time' });
  await user.clear(time);
  await user.type(time, '7:31p{Enter}');
  await screen.findByText(/^Choose a start between 6:30 PM/);

  await user.clear(time);
  await user.type(time, '7:30p{Enter}');
  await waitFor(() => expect(Date.parse(planned.text('start-at'))).toBe(Date.parse(calendar.at(0, '19:30'))));
});

test('after a night that runs late, its shift is one press away, and its driver is free for the evening', async () => {
  const { user } = await startApp({
    as: 'trucker',
    at: BOARD,
    now: new Date('2026-06-10T10:40:00Z'),
    prepare({ db }) {
      const driver = db.add('users', { name: 'Zoe Night' });
      addMember(db.get('truckers', 1), driver);
      addWorkingShift(db, db.calendar.at(-1, '21:00'), { [DRIVER]: driver });
      const { shift: handedIn } = addWorkingShift(db, db.calendar.at(-1, '20:00'));
      db.add('time-cards', { 'tender-job-schedule-shift': handedIn, 'end-at': db.calendar.at(0, '03:00') });
    },
  });

  const drivers = within(await screen.findByRole('list', { name: 'Drivers' }));
  expect((await drivers.findByText(/^Until 5:00 AM/)).closest('li')).toHaveTextContent('Zoe Night');

  await screen.findByRole('list', { name: /Evening Patching/ });
  await user.click(cardAt('6:30').getByRole('button', { name: 'Add driver' }));
  const choices = within(await screen.findByRole('dialog', { name: 'Choose Driver' }));
  const rows = (await choices.findAllByRole('listitem')).map((row) => row.textContent);
  const placeOf = (name: string) => rows.findIndex((text) => text.includes(name));
  expect(placeOf('Zoe Night')).toBeLessThan(placeOf(DEMO_USERS.driver.name));
  await user.click(screen.getByRole('button', { name: 'Close' }));

  await screen.findByText('Still going on from the night before: 1 shift.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findAllByRole('list', { name: /Test Strip/ });
  expect(screen.queryByText(/Still going on/)).toBeNull();
});

test('a morning shift says that its driver was given the night before, too', async () => {
  await startApp({
    as: 'trucker',
    at: BOARD,
    prepare({ db }) {
      const driver = db.add('users', { name: 'Zoe Night' });
      for (const startAt of [
        db.calendar.at(-1, '21:00'),
        db.calendar.at(0, '07:00'),
        db.calendar.at(0, '16:00'),
      ])
        addWorkingShift(db, startAt, { [DRIVER]: driver });
    },
  });

  const hint = await screen.findByText(/^Also drives until 5:00 AM/);
  expect(hint.closest('li')).toHaveTextContent('7:00');
});

test('shifts to come say that their driver has left, or that their truck was sold', async () => {
  const { demo, shifts, visit } = await start();
  demo.db.where('trucker-memberships', { user: DEMO_USERS.driver.id })[0]?.remove();
  shifts.assigned.one('tractor')?.set({ 'in-service': false });

  await visit('/browse/branches/1/truckers/1/memberships');
  await visit(BOARD);
  expect(await screen.findAllByText('Driver no longer active')).toHaveLength(3);
  expect(cardAt('6:00').getByText('Tractor out of service')).toBeVisible();

  await visit(`${BOARD}?date=${demo.db.calendar.day(-1)}`);
  await screen.findAllByRole('button', { name: DEMO_USERS.driver.name });
  expect(screen.queryByText('Driver no longer active')).toBeNull();
});

test('a board that stays open says that a driver has left, also if they were assigned since it was opened', async () => {
  const { app, demo, shifts, driver, clock } = await start();
  clock.advance(60_000);
  shifts.open.set({ [DRIVER]: driver, 'seller-operations-contact-assigned-at': clock.now().toISOString() });
  clock.advance(60_000);
  demo.db.where('trucker-memberships', { user: driver.id })[0]?.remove();

  act(() => app.use(PageRefresh).trigger());
  await cardAt('6:00').findByText('Driver no longer active');
  await cardAt('6:30').findByText('Driver no longer active');
});

test('drafts leave the real fields alone until confirmed, but for a trailer that is dragged along', async () => {
  const { app, user, shifts, driver, trailer } = await start('?date=nonsense');
  act(() => app.use(LocalSettings).setSetting(null, 'isDraftAssigning', true));

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30', 't');
  await waitFor(() => expect(shifts.open.one(`${DRIVER}-draft`)).toBe(driver));
  expect([shifts.open.one(DRIVER), shifts.open.one('trailer')]).toEqual([undefined, trailer]);

  await user.click(cardAt('6:30').getByRole('button', { name: 'Confirm' }));
  await waitFor(() => expect(shifts.open.one(DRIVER)).toBe(driver));
  expect(shifts.open.one(`${DRIVER}-draft`)).toBeUndefined();
  await cardAt('6:30').findByText(/Also drives at 6:00/);
});

test('a driver and a trailer that are assigned take the place of the drafts, which "Confirm" would otherwise bring back', async () => {
  const { app, user, shifts, driver, trailer } = await start();
  const { drafted } = shifts;
  const staffing = () =>
    [DRIVER, `${DRIVER}-draft`, 'trailer', 'trailer-draft'].map((key) => drafted.one(key));
  const earlier = staffing()[1];
  drafted.set({ 'trailer-draft': drafted.db.where('trailers', { number: '1003' })[0] });
  act(() => app.use(PageRefresh).trigger());
  await cardAt('6:10').findByText(/1003/);

  await dragByKeys(user, driver.text('name'), 'Assign to 6:10', 't');
  await waitFor(() => expect(staffing()).toEqual([driver, undefined, trailer, undefined]));
  expect(earlier).toBeDefined();
  expect(cardAt('6:10').queryByRole('button', { name: 'Confirm' })).toBeNull();
});

test('while assignments are drafts, "Remove driver" takes off the draft, and asks before it takes off the real one', async () => {
  const { app, user, shifts, driver } = await start();
  const drafted = shifts.drafted.one(`${DRIVER}-draft`);
  act(() => app.use(LocalSettings).setSetting(null, 'isDraftAssigning', true));
  const click = async (name: string | RegExp) => user.click(await screen.findByRole('button', { name }));

  await user.click(cardAt('6:10').getByRole('button', { name: drafted?.text('name') }));
  await click('Remove drafted driver');
  await waitFor(() => expect(shifts.drafted.one(`${DRIVER}-draft`)).toBeUndefined());

  await user.click(cardAt('6:00').getByRole('button', { name: driver.text('name') }));
  await click('Remove driver');
  await screen.findByText(/is not one/);
  expect(shifts.assigned.one(DRIVER)).toBe(driver);
  await click('Remove driver');
  await waitFor(() => expect(shifts.assigned.one(DRIVER)).toBeUndefined());
});

test('two drops on a slow server both hold, and a refused one springs back with its reason', async () => {
  const { app, user, demo, shifts, driver, trailer } = await start();
  let respond = () => {};
  demo.faults.add({ method: 'PATCH', times: 1, until: new Promise<void>((resolve) => (respond = resolve)) });

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30');
  await user.click(screen.getByText('Trailers', { selector: 'button *, button' }));
  await dragByKeys(user, `Trailer ${trailer.text('number')}`, 'Assign to 6:30');
  respond();
  await waitFor(() =>
    expect([shifts.open.one(DRIVER), shifts.open.one('trailer')]).toEqual([driver, trailer]),
  );

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Out of service' });
  await dragByKeys(user, `Trailer ${trailer.text('number')}`, 'Assign to 6:20');
  await waitFor(() => expect(flashTexts(app)).toContain('Out of service'));
  await cardAt('6:20').findByRole('button', { name: 'Add trailer' });
});

test('a driver is assigned although the user leaves the board before the server responds', async () => {
  const { user, demo, shifts, driver, visit } = await start();
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/tender-job-schedule-shifts/' });

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30');
  await visit('/browse/branches/1/truckers/1/memberships');
  respond();
  await waitFor(() => expect(shifts.open.one(DRIVER)).toBe(driver));
});

test('a driver who is removed again before the server responds stays off the shift', async () => {
  const { user, demo, shifts, driver, networkIdle } = await start();
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/tender-job-schedule-shifts/' });

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30');
  await user.click(await cardAt('6:30').findByRole('button', { name: driver.text('name') }));
  await user.click(await screen.findByRole('button', { name: 'Remove driver' }));
  respond();
  await networkIdle();
  expect(shifts.open.one(DRIVER)).toBeUndefined();
});

test('a driver who is taken off a shift and put back on has to acknowledge it again', async () => {
  const { user, driver } = await start('', ({ db }) => {
    const { calendar } = db;
    for (const shift of db.all('tender-job-schedule-shifts')) {
      shift.set({ [`${DRIVER}-assigned-at`]: calendar.minutesAfter(-2, calendar.now) });
      db.add('driver-assignment-acknowledgements', {
        'tender-job-schedule-shift': shift,
        driver: shift.one(DRIVER),
        'created-at': calendar.minutesAfter(-1, calendar.now),
      });
    }
  });
  await cardAt('6:00').findByText('Acknowledged');

  await user.click(cardAt('6:00').getByRole('button', { name: driver.text('name') }));
  await user.click(await screen.findByRole('button', { name: 'Remove driver' }));
  await user.click(await cardAt('6:00').findByRole('button', { name: 'Add driver' }));
  const choices = within(await screen.findByRole('dialog', { name: 'Choose Driver' }));
  await user.click(await choices.findByRole('button', { name: new RegExp(driver.text('name')) }));

  await cardAt('6:00').findByText('Not acknowledged');
});

test('of two drivers who are dropped on a shift under way in a row, the second one drives', async () => {
  const { user, demo, shifts, driver, clock } = await start();
  const [other] = driversOf(demo.db.get('truckers', 1)).filter((each) => each !== driver) as [Row];
  clock.advance(Date.parse(shifts.open.text('start-at')) - clock.now().getTime());
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/tender-job-schedule-shifts/' });

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30');
  await dragByKeys(user, other.text('name'), 'Assign to 6:30');
  respond();
  await waitFor(() => expect(shifts.open.one(DRIVER)).toBe(other));
});

test('whom a colleague has just given a shift keeps it, and a second drop replaces them knowingly', async () => {
  const { app, user, shifts, driver, demo, clock } = await start();
  const theirs = driversOf(demo.db.get('truckers', 1)).find((each) => each !== driver) as Row;
  assignDriver(shifts.open, theirs);
  clock.advance(60_000);

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30');
  await cardAt('6:30').findByRole('button', { name: theirs.text('name') });
  expect(shifts.open.one(DRIVER)).toBe(theirs);
  expect(flashTexts(app).join()).toContain('Somebody else has changed this');

  await dragByKeys(user, driver.text('name'), 'Assign to 6:30');
  await waitFor(() => expect(shifts.open.one(DRIVER)).toBe(driver));
});

test('a driver who has checked in and hauled is replaced only after a question that says so', async () => {
  const { user, demo, shifts, driver, clock } = await start();
  const [other] = driversOf(demo.db.get('truckers', 1)).filter((each) => each !== driver) as [Row];
  const worked = { 'tender-job-schedule-shift': shifts.assigned };
  demo.db.add('service-events', { kind: 'ready_to_work', ...worked });
  demo.db.add('material-transactions', { status: 'accepted', trip: demo.db.add('trips', worked) });
  clock.advance(Date.parse(shifts.assigned.text('start-at')) - clock.now().getTime());

  await dragByKeys(user, other.text('name'), 'Assign to 6:00');
  await screen.findByText(new RegExp(`^${driver.text('name')} has checked in and hauled 1 load\\. `));
  await user.click(screen.getByRole('button', { name: 'Keep Driver' }));
  await cardAt('6:00').findByRole('button', { name: driver.text('name') });
  expect(shifts.assigned.one(DRIVER)).toBe(driver);

  await dragByKeys(user, other.text('name'), 'Assign to 6:00');
  await user.click(await screen.findByRole('button', { name: 'Replace Driver' }));
  await waitFor(() => expect(shifts.assigned.one(DRIVER)).toBe(other));
});

test('a shift says what of it is away from its start on, and a driver for what he is drafted', async () => {
  const { app, user, demo, shifts } = await start();
  const { calendar } = demo.db;
  for (const [resource, until] of [
    [shifts.assigned.one('tractor'), '23:00'],
    [shifts.assigned.one('trailer'), '12:00'],
  ] as const)
    demo.db.add('resource-unavailabilities', {
      resource,
      'start-at': calendar.at(0, '08:00'),
      'end-at': calendar.at(0, until),
    });

  act(() => app.use(PageRefresh).trigger());
  await cardAt('6:00').findByText('Tractor away');
  expect(cardAt('6:00').queryByText(/Trailer away/)).toBeNull();

  await user.click(cardAt('6:30').getByRole('button', { name: 'Add driver' }));
  const choices = within(await screen.findByRole('dialog', { name: 'Choose Driver' }));
  const drafted = await choices.findByText(shifts.drafted.one(`${DRIVER}-draft`)?.text('name') ?? '');
  expect(drafted.closest('li')?.textContent).toMatch(/Draft 6:10/);
});

test('a day off that begins at midnight is in the way of tonight, but not of the day', async () => {
  const { app, user, demo, driver, shifts } = await start();
  const { calendar } = demo.db;
  const name = driver.text('name');
  for (const shift of [shifts.assigned, shifts.open])
    shift.one('job-schedule-shift')?.set({ 'end-at': calendar.at(1, '02:00') });
  demo.db.add('resource-unavailabilities', {
    resource: driver,
    'start-at': calendar.at(1, '00:00'),
    'end-at': calendar.at(2, '00:00'),
  });

  act(() => app.use(PageRefresh).trigger());
  await cardAt('6:00').findByText(/^Driver away from 12:00 AM/);
  const rowIn = (list: HTMLElement) => within(list).getByText(name).closest('li');
  expect(rowIn(screen.getByRole('list', { name: 'Drivers' }))).not.toHaveTextContent('Away');

  await user.click(cardAt('6:30').getByRole('button', { name: 'Add driver' }));
  const choices = await screen.findByRole('dialog', { name: 'Choose Driver' });
  expect(rowIn(choices)).toHaveTextContent('Away');
});

test('a driver who has only the morning off is free for the evening, though not on that day as a whole', async () => {
  const { app, user, demo, driver } = await start();
  const { calendar } = demo.db;
  demo.db.add('resource-unavailabilities', {
    resource: driver,
    'start-at': calendar.at(0, '06:00'),
    'end-at': calendar.at(0, '12:00'),
  });

  act(() => app.use(PageRefresh).trigger());
  const rowIn = (list: HTMLElement) => within(list).getByText(driver.text('name')).closest('li');
  await waitFor(() => expect(rowIn(screen.getByRole('list', { name: 'Drivers' }))).toHaveTextContent('Away'));
  expect(rowIn(screen.getByRole('list', { name: 'Drivers' }))).toHaveTextContent(/6:00 AM.* - 12:00 PM/);

  await user.click(cardAt('6:30').getByRole('button', { name: 'Add driver' }));
  expect(rowIn(await screen.findByRole('dialog', { name: 'Choose Driver' }))).not.toHaveTextContent('Away');
});

test('a driver on vacation is not proposed for his trailer, nor a trailer in repair for its driver', async () => {
  const { app, user, demo, driver, trailer } = await start();
  const { calendar } = demo.db;
  const proposals = () => screen.queryAllByRole('button', { name: /^With / }).map((each) => each.textContent);
  const open = async (kind: string) => {
    await user.click(cardAt('6:30').getByRole('button', { name: `Add ${kind}` }));
    await screen.findAllByRole('button', { name: /^With / });
  };
  await open('trailer');
  expect(proposals()).toContain(`With ${driver.text('name')}`);

  for (const resource of [driver, trailer])
    demo.db.add('resource-unavailabilities', {
      resource,
      'start-at': calendar.at(-1, '00:00'),
      'end-at': calendar.at(3, '00:00'),
    });
  act(() => app.use(PageRefresh).trigger());
  await waitFor(() => expect(proposals()).not.toContain(`With ${driver.text('name')}`));

  await user.click(screen.getByRole('button', { name: 'Close' }));
  await open('driver');
  expect(proposals()).not.toContain(`With ${trailer.text('number')}`);
});

test('a release whose move or detach is refused stays on its shift', async () => {
  const { app, user, demo, shifts } = await start('?perspective=releases');
  const [release] = demo.db.where('material-purchase-order-releases', { token: 'EP4847' });
  act(() => app.use(LocalSettings).setSetting(null, 'isShowingPurchaseOrders', true));

  await dragByKeys(user, 'Release EP4847', 'Assign to 6:30');
  await cardAt('6:30').findByText('EP4847');
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Locked', times: 2 });

  await dragByKeys(user, 'release EP4847', 'Assign to 6:20');
  await waitFor(() =>
    expect(flashTexts(app)).toContain('Do you wish to turn off validation for release EP4847?'),
  );
  await user.click(cardAt('6:30').getByRole('button', { name: 'Detach release EP4847' }));
  await waitFor(() => expect(demo.requests.filter(({ method }) => method === 'PATCH')).toHaveLength(3));
  await waitFor(() => expect(screen.queryByText('Release EP4847')).toBeNull());
  expect(release?.one('tender-job-schedule-shift')).toBe(shifts.open);

  await user.click(cardAt('6:30').getByRole('button', { name: 'Detach release EP4847' }));
  await screen.findByText('Release EP4847');
});

test('a poll asks for changes since the last load began, and another day is loaded whole and alone', async () => {
  const { app, user, demo, shifts, driver, asked } = await start();

  assignDriver(shifts.open, driver);
  act(() => app.use(PageRefresh).trigger());
  await cardAt('6:30').findByRole('button', { name: driver.text('name') });
  expect(cardAt('6:00').getByRole('button', { name: driver.text('name') })).toBeTruthy();
  expect(asked('job-schedule-shift.start-site').at(-1)).toContain('updated-at-min');

  let respond = () => {};
  const tomorrow = `[start-date]=${demo.db.calendar.day(1)}`;
  demo.faults.add({ path: tomorrow, until: new Promise<void>((resolve) => (respond = resolve)) });
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  expect(screen.queryByRole('list', { name: /Evening Patching/ })).toBeNull();

  respond();
  await screen.findByRole('list', { name: /Evening Patching/ });
  expect(cardAt('6:30').getByRole('button', { name: 'Add driver' })).toBeTruthy();
  expect(asked(tomorrow)[0]).not.toContain('updated-at-min');
});

test('a shift that was cancelled or moved to another day leaves the board with the next poll', async () => {
  const { app, demo, shifts } = await start();
  const timesOnBoard = () =>
    ['6:00', '6:10', '6:20', '6:30'].filter((time) =>
      screen.queryByRole('button', { name: new RegExp(`Pick up ${time}.*PM.* Evening Patching`) }),
    );
  expect(timesOnBoard()).toHaveLength(4);

  shifts.open.set({ 'cancelled-at': demo.db.calendar.now });
  shifts.drafted.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(1, '18:10') });
  act(() => app.use(PageRefresh).trigger());

  await waitFor(() => expect(timesOnBoard()).toEqual(['6:00', '6:20']));
});

test('a driver, trailer or release that a colleague has taken away is no longer offered', async () => {
  const { app, user, demo, driver, trailer } = await start();
  await screen.findByRole('list', { name: 'Drivers' });
  for (const membership of demo.db.where('trucker-memberships', { user: driver })) membership.remove();
  trailer.remove();
  for (const release of demo.db.where('material-purchase-order-releases', { token: 'EP4847' }))
    release.set({ status: 'closed' });
  act(() => app.use(PageRefresh).trigger());

  const isOffered = (list: string, name: string) =>
    within(screen.getByRole('list', { name: list })).queryAllByText(name).length > 0;
  await waitFor(() => expect(isOffered('Drivers', driver.text('name'))).toBe(false));
  await user.click(screen.getByText('Trailers', { selector: 'button *, button' }));
  expect(isOffered('Trailers', `Trailer ${trailer.text('number')}`)).toBe(false);
  await user.click(screen.getByText('Releases', { selector: 'button *, button' }));
  await waitFor(() => expect(screen.queryByText(/EP4847/)).toBeNull());
});

test('a release that another page has loaded is not offered once a colleague has given it to a shift', async () => {
  const { app, demo, visit } = await startApp({ as: 'trucker' });
  const [release] = demo.db.where('material-purchase-order-releases', { token: 'EP4847' });
  await app.use(QueryAll).perform('material-purchase-order-release', { include: 'trucker' });
  release?.set({ 'tender-job-schedule-shift': demo.db.all('tender-job-schedule-shifts')[0] });

  await visit(`${BOARD}?perspective=releases`);
  await screen.findAllByText(/^Release /);
  await waitFor(() => expect(screen.queryByText(/EP4847/)).toBeNull());
});

test('the user is told when the board cannot know who is away', async () => {
  const { app, user, demo } = await start();

  demo.faults.add({ path: '/v1/resource-unavailabilities', status: 500, detail: 'Out of order' });
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await waitFor(() => expect(flashTexts(app)).toContain('Out of order'));
});

test('a refused release can be attached all the same, also from another page', async () => {
  const { user, visit, demo, shifts } = await start('?perspective=releases');
  const [release] = demo.db.where('material-purchase-order-releases', { token: 'EP4847' });
  release?.one('purchase-order')?.set({ 'material-type': demo.db.add('material-types', { name: 'Sand' }) });

  await dragByKeys(user, 'Release EP4847', 'Assign to 6:30');
  const attach = await screen.findByRole('button', { name: 'Turn Off and Attach' });
  await visit('/browse/branches/1/truckers/1/shifts');
  await user.click(attach);
  await waitFor(() => expect(release?.one('tender-job-schedule-shift')).toBe(shifts.open));
});

test('a release that a colleague has just given to a shift is not offered without validation', async () => {
  const { app, user, demo, shifts, networkIdle } = await start('?perspective=releases');
  const [release] = demo.db.where('material-purchase-order-releases', { token: 'EP4847' });
  release?.set({ 'tender-job-schedule-shift': shifts.refused });

  await dragByKeys(user, 'Release EP4847', 'Assign to 6:30');
  await waitFor(() => expect(flashTexts(app).join()).toContain('Somebody else has changed this'));
  await networkIdle();
  expect(screen.queryByRole('button', { name: 'Turn Off and Attach' })).toBeNull();
  expect(release?.one('tender-job-schedule-shift')).toBe(shifts.refused);
});

test("a tractor is swapped on the board, and the drivers' statistics load only when asked for", async () => {
  const { user, shifts, asked } = await start();
  expect(asked('without_seller_operations_contact')).toEqual([]);

  await user.click(cardAt('6:00').getByRole('button', { name: /^Actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Swap Tractor' }));
  const dialog = await screen.findByRole('dialog', { name: 'Swap Tractor' });
  const former = shifts.assigned.one('tractor');
  await user.click(within(dialog).getByRole('combobox', { name: 'Tractor' }));
  await user.click((await screen.findAllByRole('option', { selected: false }))[0] as HTMLElement);
  await user.click(within(dialog).getByRole('button', { name: 'Swap' }));
  await waitFor(() => expect(shifts.assigned.one('tractor')).not.toBe(former));

  await user.click(screen.getByRole('button', { name: 'Options' }));
  await user.click(await screen.findByRole('switch', { name: 'Show driver statistics' }));
  await waitFor(() => expect(asked('without_seller_operations_contact')).toHaveLength(1));
  await screen.findAllByText(/ in a week/);
});

test('quick assign passes over drafts, takes a double click for one, and says when nothing is left', async () => {
  const { app, user, demo, shifts } = await start();
  // The next shift proposes other drivers even before the server has responded.
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/tender-job-schedule-shifts/' });

  await user.click(screen.getByRole('button', { name: 'Quick Assign' }));
  const choices = within(await screen.findByRole('dialog', { name: /Quick Assign: 1 of/ }));
  const [first] = await choices.findAllByRole('listitem');
  await user.dblClick(within(first as HTMLElement).getAllByRole('button')[0] as HTMLElement);
  expect(await screen.findByRole('dialog', { name: /Quick Assign: 2 of/ })).toBeTruthy();

  for (let dialog; (dialog = screen.queryByRole('dialog', { name: /Quick Assign/ }));) {
    const [row] = await within(dialog).findAllByRole('listitem');
    await user.click(within(row as HTMLElement).getAllByRole('button')[0] as HTMLElement);
  }
  respond();

  await waitFor(() => expect(shifts.open.one(DRIVER)).toBeDefined());
  expect(shifts.refused.one(DRIVER)).not.toBe(shifts.open.one(DRIVER));
  expect(shifts.drafted.one(DRIVER)).toBeUndefined();

  await user.click(screen.getByRole('button', { name: 'Quick Assign' }));
  expect(flashTexts(app)).toContain('No unassigned shifts left to quick assign');
});

test('a driver who has refused a shift is not the first who is proposed for it, also if its job is folded', async () => {
  const { app, user, visit } = await startApp({ as: 'trucker' });
  app.use(LocalSettings).setSetting(null, 'expandAllByDefault', false);
  await visit(BOARD);
  await screen.findByRole('button', { name: /^Shifts of .*Evening Patching/ });

  await user.click(screen.getByRole('button', { name: 'Quick Assign' }));
  const dialog = await screen.findByRole('dialog');
  while (!dialog.textContent?.includes('6:20')) await user.click(within(dialog).getByText('Skip'));

  const refused = await within(dialog).findByText('Refused this shift');
  expect(refused.closest('li')).toHaveTextContent('Emilio Hollis');
  expect(refused.closest('li')?.previousElementSibling).not.toBeNull();
});

test('a shift that comes in later names the drivers who know its job, too, and assigning it does not load them again', async () => {
  const { app, user, demo, driver, asked } = await start();
  const { db } = demo;
  const knowing = async (time: string) => {
    await user.click(cardAt(time).getByRole('button', { name: 'Add driver' }));
    const dialog = within(await screen.findByRole('dialog'));
    await dialog.findAllByText('Knows the job');
    await user.click(dialog.getByRole('button', { name: 'Close' }));
  };
  await knowing('6:30');

  const { plan, shift } = addWorkingShift(db, db.calendar.at(0, '21:15'), { [DRIVER]: null });
  plan.set({ 'job-name': 'Late Evening Patching' });
  act(() => app.use(PageRefresh).trigger());
  await screen.findByRole('list', { name: /Late Evening Patching/ });
  await knowing('9:15');

  const countBefore = asked('recent_drivers_on_job').length;
  shift.set({ [DRIVER]: driver });
  act(() => app.use(PageRefresh).trigger());
  await waitFor(() => expect(cardAt('9:15').queryByRole('button', { name: 'Add driver' })).toBeNull());
  await knowing('6:30');
  expect(asked('recent_drivers_on_job')).toHaveLength(countBefore);
});

test('the status card loads only when open, and shows refusals, double bookings and a driver who was taken off', async () => {
  const { app, user, shifts, driver, asked } = await start();
  expect(asked('missing-assignment')).toEqual([]);
  assignDriver(shifts.open, driver);
  act(() => app.use(LocalSettings).setSetting(null, 'isPreventingOverlappingShifts', true));

  await user.click(screen.getByRole('button', { name: 'Assignment status' }));
  const days = await screen.findByRole('list', { name: 'Days that need attention' });
  const today = within(days.firstElementChild as HTMLElement);
  await user.click(await today.findByRole('button', { name: /^Who refused/ }));
  await today.findByText('I will be out of hours by then.');
  await today.findByText('All day · Family leave');
  expect(today.getByText(/is booked at 6:00pm CDT and 6:30pm CDT/)).toBeTruthy();
  const before = Number.parseInt(today.getByText(/without a driver/).textContent);

  assignDriver(shifts.assigned, null);
  await user.click(screen.getByRole('button', { name: 'Refresh status' }));
  await today.findByText(`${before + 1} without a driver, 1 refused`);
  expect(asked('missing-assignment').join()).not.toContain('not-id');
});

test('a driver whose other shift was cancelled is not called booked twice', async () => {
  const { app, demo, user, shifts, driver } = await start();
  assignDriver(shifts.open, driver);
  shifts.open.set({ 'cancelled-at': demo.db.calendar.now });
  act(() => app.use(LocalSettings).setSetting(null, 'isPreventingOverlappingShifts', true));

  await user.click(screen.getByRole('button', { name: 'Assignment status' }));
  const days = await screen.findByRole('list', { name: 'Days that need attention' });
  expect(days.firstElementChild).toHaveTextContent(/without a driver/);
  expect(days.firstElementChild).not.toHaveTextContent(/is booked at 6:00pm/);
});

test('the day shows although it cannot be read which plans are on hold or scrapped, and a later look marks them', async () => {
  const { app, demo } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/shifts/management',
    prepare: ({ faults }) => faults.add({ path: /^\/v1\/job-production-plans\?filter\[id/, status: 500 }),
  });
  await screen.findByRole('list', { name: /Evening Patching/ });

  demo.faults.clear();
  for (const [values, shown] of [
    [{ 'is-on-hold': true }, 'On hold'],
    [{ status: 'scrapped' }, 'Scrapped'],
  ] as const) {
    for (const plan of demo.db.where('job-production-plans', { 'job-name': 'Evening Patching' }))
      plan.set(values);
    act(() => app.use(PageRefresh).trigger());
    await screen.findByText(shown);
  }
});

test('the status card does not say that all is well while it is unknown whether shifts were moved', async () => {
  const { user, demo } = await start();
  for (const path of [
    'missing-assignment',
    'missing-driver',
    'filter[status]=offered',
    'filter[status]=rejected',
  ])
    demo.faults.add({ path, body: '{"data":[]}' });
  const release = demo.faults.hold({ path: 'version_changes' });
  demo.faults.add({ path: 'version_changes', status: 500, times: 1 });

  await user.click(screen.getByRole('button', { name: 'Assignment status' }));
  await screen.findByText('Checking for moved shifts…');
  release();
  await screen.findByText('Moved shifts could not be checked');
  screen.getByText('Nothing else needs attention');

  await user.click(screen.getByRole('button', { name: 'Refresh status' }));
  await screen.findByText('Nothing needs attention');
});

test('a trucker is told that shifts which he has accepted were moved, on the status card and on their own page', async () => {
  const { app, user, demo, shifts, driver, visit } = await start();
  const plan = shifts.assigned.one('job-schedule-shift.job.job-production-plan');
  addWorkingShift(demo.db, demo.db.calendar.at(1, '20:00'), { [DRIVER]: driver });
  await putOff(demo, plan);
  await demo.fetch(
    `https://server.test/v1/job-schedule-shifts/${shifts.open.one('job-schedule-shift')?.id}`,
    {
      method: 'PATCH',
      headers: {
        authorization: `Bearer ${demo.accessTokenFor(emailAddressOf('planner'))}`,
        'content-type': 'application/vnd.api+json',
      },
      body: JSON.stringify({
        data: {
          type: 'job-schedule-shifts',
          id: shifts.open.one('job-schedule-shift')?.id,
          attributes: { 'start-at': demo.db.calendar.at(1, '23:00') },
        },
      }),
    },
  );

  await user.click(screen.getByRole('button', { name: 'Assignment status' }));
  await screen.findByText(
    /^Evening Patching: 3 shifts moved from Wed, Jun 10, 6:00 PM.* to Thu, Jun 11, 6:00 PM/,
  );
  screen.getByText(/^Evening Patching: 1 shift moved from Wed, Jun 10, .* to Thu, Jun 11, 11:00 PM/);
  screen.getByText(`On another shift at that time: ${driver.text('name')}`);

  await visit(`/browse/branches/1/truckers/1/shifts/${shifts.assigned.id}`);
  await screen.findByText(/^Moved from Wed, Jun 10, 6:00 PM/);

  // The shift is put back to its day while the page is open.
  shifts.assigned.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(0, '18:00') });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(screen.queryByText(/^Moved from/)).toBeNull());
});

test('equipment is shared with another driver once, and never by a shift without a driver', () => {
  const shift = (driver: string | null, trailerId: string, tractorId = trailerId) => ({
    sellerOperationsContactId: driver,
    sellerOperationsContact: { name: driver },
    trailerId,
    tractorId,
    trailer: { tractorId },
  });
  const [own, open] = [shift('Ann', '1'), shift(null, '1')];
  const day = [own, open, shift('Bo', '1'), shift('Bo', '1'), shift('Cy', '2', '1'), shift('Di', '3')];

  expect(overlapsOf(own, day).overlappingDriverNames).toEqual(['Bo', 'Cy']);
  expect(overlapsOf(open, day).overlappingDriverNames).toEqual([]);
});
