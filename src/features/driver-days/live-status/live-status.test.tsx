import { Server } from '@data/server/server';
import type { Row, Rows } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { nearbySite } from '@features/shifts/site-events/event-site';
import { formatDay } from '@lib/dates/format-in-zone';
import { addMinutes } from '@lib/dates/instant';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { TEST_TIME } from '@testing/test-time';
import { spy } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { averageCycleMinutes } from './cycle-times';
import { entriesOf } from './driver-entries';
import { currentLeg } from './drivers/current-leg';
import type { StatusShift } from './records/status-shift';
import { choicesOf, filterShifts } from './status-filters';
import { SHIFT_QUERY, TICKET_QUERY } from './status-queries';

const AT = '/browse/branches/1/driver-day-status';
const SHIFTS = '/v1/tender-job-schedule-shifts';
const rows = async (group: string | RegExp) =>
  within(await screen.findByRole('list', { name: group })).findAllByRole('button', { expanded: false });

function controlTimers() {
  vi.useFakeTimers({
    shouldAdvanceTime: true,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  });
  onTestFinished(() => void vi.useRealTimers());

  return () => act(() => vi.advanceTimersByTimeAsync(61_000));
}

test('tickets that were voided or turned down are no loads, neither for the status of a driver nor for moving trucks', async () => {
  const { store, demo } = await startServices();
  const row = liveShiftOf(demo.db);
  const [voided, denied, ...counted] = row.many('material-transactions');
  voided?.set({ 'is-voided': true });
  denied?.set({ status: 'denied' });

  const request = { filter: { 'tender-job-schedule-shift': row.id }, include: 'tender-job-schedule-shift' };
  await store.query('driver-day.status.material-transaction', request);
  const loads = store.peek('driver-day.status.tender-job-schedule-shift', row.id)?.loads;
  const isLoad = (ticket: Row) => loads?.some(({ id }) => id === ticket.id);
  expect([voided, denied].filter((ticket) => ticket && isLoad(ticket))).toEqual([]);
  expect(counted.some(isLoad)).toBe(true);

  const movable = await store.query('jobs-locator.material-transaction', {
    ...request,
    include: 'material-unit-of-measure-quantities.unit-of-measure',
  });
  expect(movable.find(({ id }) => id === voided?.id)?.isQuantifiable).toBe(false);
  expect(movable.some(({ isQuantifiable }) => isQuantifiable)).toBe(true);
});

test('a driver without a site event is where the last load came from, not at the first plant of the job', async () => {
  const { store, demo } = await startServices();
  const row = liveShiftOf(demo.db);
  const [first] = row.many('job-schedule-shift.job.material-sites');
  const plant = demo.db.all('material-sites').find((site) => site !== first) as Row;
  for (const trip of row.many('material-transactions.trip')) trip.set({ origin: plant });

  const [shift] = await store.query('driver-day.status.tender-job-schedule-shift', {
    ...SHIFT_QUERY,
    filter: { id: row.id },
  });
  await store.query('driver-day.status.material-transaction', {
    ...TICKET_QUERY,
    filter: { 'tender-job-schedule-shift': row.id },
  });

  const [entry] = entriesOf(shift ? [shift] : []);
  expect(entry?.materialSiteOf(undefined)?.id).toBe(plant.id);
});

test('no ticket is overdue while nobody knows how long a cycle takes', async () => {
  const { store, demo } = await startServices();
  const filter = { id: liveShiftOf(demo.db).id };
  const [shift] = await store.query('driver-day.status.tender-job-schedule-shift', { filter });
  const startAt = shift?.startAt as Date;

  const dueAt = [-1, 1].map((minutes) => shift?.nextTransactionExpectedAt(addMinutes(startAt, minutes)));
  expect(dueAt).toEqual([startAt, undefined]);
});

test('a trucker groups its drivers by job, filters them and opens one', async () => {
  const { user, router, demo, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/truckers/2/driver-day-status?groupBy=planId',
  });
  const driver = liveShiftOf(demo.db, 3).one('seller-operations-contact')?.text('name') ?? '';
  const job = /Collector Road Paving/;
  await rows(job);
  expect(screen.getByRole('list', { name: /Granite/ })).toBeVisible();

  await user.click(screen.getByRole('button', { name: 'Filters' }));
  expect(screen.queryByRole('combobox', { name: /Trucker|Business Unit/ })).toBeNull();
  await pickOption(user, 'Job Site', livePlanOf(demo.db).one('job-site')?.text('name') ?? '');
  await user.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByRole('list', { name: /Granite/ })).toBeNull());

  await networkIdle();
  // A poll may replace the row just before the click, and then nothing opens. So this tries again.
  await waitFor(async () => {
    const row = within(screen.getByRole('list', { name: job }))
      .getByText(driver)
      .closest('button');
    if (!router.current?.query.driverIds) await user.click(row ?? document.body);
    expect(router.current?.query).toMatchObject({ driverIds: expect.stringMatching(/^\d+$/) });
  });
  // Finds the button by its text, because a search by role takes seconds on this page. The driver's details load when they are
  // first shown, so this waits longer.
  expect(await screen.findByText('Show Movement', undefined, { timeout: 30_000 })).toBeVisible();
  expect((await screen.findAllByRole('list', { name: 'Site events' })).length).toBeGreaterThan(0);
});

test("a customer's page shows only the trucks on its own jobs, and where they are only while they work there", async () => {
  const { demo, router, user, networkIdle } = await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1/driver-day-status?groupBy=planId',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.minutesAfter(6 * 60));
      assignDriver(shift, db.add('users', { name: 'Ada Evening' }));
    },
  });
  await rows(/Collector Road Paving/);
  await networkIdle();
  const customers = screen
    .getAllByRole('list', { name: / \| / })
    .map((list) => list.getAttribute('aria-label')?.split(' | ')[0])
    .map((name) => demo.db.where('job-production-plans', { 'job-name': name })[0]?.one('customer')?.id);
  expect(new Set(customers)).toEqual(new Set(['1']));
  expect(screen.getAllByText(/^(Arrive|Depart|Start work|Stop work)/).length).toBeGreaterThan(0);

  const locatedIds = () =>
    demo.requests.flatMap(
      ({ address }) => /estimates\?filter\[user\]=([\d,]+)/.exec(address)?.[1]?.split(',') ?? [],
    );
  await waitFor(() =>
    expect(locatedIds()).toContain(liveShiftOf(demo.db).one('seller-operations-contact')?.id),
  );
  expect(locatedIds()).not.toContain(demo.db.where('users', { name: 'Ada Evening' })[0]?.id);

  await user.click(screen.getByRole('button', { name: 'Previous day' }));
  expect(router.current?.query).toMatchObject({ date: demo.db.calendar.day(-1) });
});

test('a poll loads only changes, draws no row for nothing, and raises one alert for a new comment', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  await rows('Drivers');
  await networkIdle();
  expect(flashTexts(app)).toEqual([]);

  const drawn: string[] = [];
  onTestFinished(
    spy(
      (event) =>
        event.type === 'reaction' && /DriverRow|Summary/.test(event.name) && void drawn.push(event.name),
    ),
  );
  const asked = demo.requests.length;
  await passMinute();
  await networkIdle();
  const changes = demo.requests
    .slice(asked)
    // Leaves out the title bar's own counts, and the request that only checks which shifts are still on this day.
    .filter(
      ({ address }) =>
        address.startsWith(SHIFTS) && address.includes('include=') && !address.includes('ready-to-work'),
    );
  expect(changes.map(({ address }) => address.includes('updated-at-min'))).toEqual([true, true]);
  expect(drawn).toEqual([]);

  const day = liveShiftOf(demo.db).one('trucker-shift-set');
  const driver = liveShiftOf(demo.db).one('seller-operations-contact');
  demo.db.add('comments', { commentable: day, body: '<b>Flat tire</b>', 'created-by': driver });
  demo.db.add('comments', { commentable: day, body: 'From the office', 'created-by': 1 });
  await passMinute();
  await networkIdle();
  expect(flashTexts(app).filter((text) => /tire|office/.test(text))).toEqual([
    expect.stringContaining('<b>Flat tire</b>'),
  ]);
  expect(document.title).toMatch(/^1 NEW \| Driver Day Status/);

  await passMinute();
  await networkIdle();
  expect(flashTexts(app).filter((text) => text.includes('tire')).length).toBeLessThan(2);
});

test('the comments of the day say to which driver the office wrote', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: AT,
    prepare({ db }) {
      const shift = liveShiftOf(db);
      const day = shift.one('trucker-shift-set');
      db.add('comments', { commentable: day, body: 'Go to the other plant', 'created-by': 1 });
      db.add('comments', {
        commentable: day,
        body: 'On my way',
        'created-by': shift.one('seller-operations-contact'),
      });
    },
  });
  const driver = liveShiftOf(demo.db).one('seller-operations-contact')?.text('name');
  const entryOf = async (text: string) => (await screen.findByText(text)).closest('li');

  expect(await entryOf('Go to the other plant')).toHaveTextContent(`to ${driver}`);
  expect(await entryOf('On my way')).not.toHaveTextContent(`to ${driver}`);
});

test('drivers are looked for where they are now, although the clock of the device is ten minutes fast', async () => {
  const now = addMinutes(TEST_TIME, -10);
  vi.spyOn(Server.prototype, 'now').mockReturnValue(now);
  const { demo } = await startApp({ as: 'planner', at: AT });

  await waitFor(() =>
    expect(demo.requests.map(({ address }) => address)).toContainEqual(
      expect.stringContaining(`filter[as_of]=${now.toISOString()}`),
    ),
  );
});

test('a board that hangs on a wall goes on to the next day by itself, also after a look at another', async () => {
  const passMinute = controlTimers();
  const { clock, demo } = await startApp({ as: 'planner', at: AT });
  const { calendar } = demo.db;
  const [yesterday, today, tomorrow] = [-1, 0, 1].map((days) =>
    formatDay(calendar.day(days), 'dddd, MMMM D'),
  );
  await screen.findByText(today ?? '');
  fireEvent.click(screen.getByRole('button', { name: 'Previous day' }));
  await screen.findByText(yesterday ?? '');
  fireEvent.click(screen.getByRole('button', { name: 'Next day' }));
  await screen.findByText(today ?? '');

  clock.advance(24 * 60 * 60_000);
  await passMinute();
  await screen.findByText(tomorrow ?? '');
});

test("a trucker's board and its list of driver days show the branch's today", async () => {
  const { demo, networkIdle, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/truckers/2/driver-day-status',
    // This is half past ten in the evening for the branch, and half past one at night for the trucker.
    now: new Date('2026-06-10T05:30:00Z'),
    prepare({ db }) {
      db.get('brokers', 1).set({ 'default-time-zone-id': 'America/Los_Angeles' });
      db.get('truckers', 2).set({ 'default-time-zone-id': 'America/New_York' });
    },
  });
  const lastAsked = (key: string) =>
    demo.requests.findLast(({ address }) => address.includes(`filter[${key}]`))?.address;

  await screen.findByText('Tuesday, June 9');
  await networkIdle();
  expect(lastAsked('active_as_of')).toContain('filter[active_as_of]=2026-06-09T07:00');

  await visit('/browse/branches/1/truckers/2/driver-days');
  await networkIdle();
  expect(lastAsked('start-on-min')).toContain('filter[start-on-min]=2026-06-09');
});

test('a shift that is called off counts no longer, also when its driver has another', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: AT,
    prepare({ db }) {
      const driver = liveShiftOf(db).one('seller-operations-contact');
      liveShiftOf(db, 1).set({
        'seller-operations-contact': driver,
        'trucker-shift-set': liveShiftOf(db).one('trucker-shift-set'),
      });
    },
  });
  await rows('Drivers');
  const expected = () => Number(/\d+/.exec(screen.getByText(/^of \d+ expected$/).textContent ?? '')?.[0]);
  const before = expected();

  const off = liveShiftOf(demo.db, 1);
  const loads = off.one('job-schedule-shift')?.number('expected-material-transaction-count') ?? 0;
  expect(loads).toBeGreaterThan(0);
  off.set({ 'cancelled-at': demo.db.calendar.now });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await waitFor(() => expect(expected()).toBe(before - loads));
});

test('a shift that is called off or moved to another day leaves with the next poll', async () => {
  const passMinute = controlTimers();
  const { demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  await rows('Drivers');
  await networkIdle();
  const isShown = (shift: Row) =>
    within(screen.getByRole('list', { name: 'Drivers' })).queryByText(
      shift.one('seller-operations-contact')?.text('name') ?? '',
    ) !== null;
  const [kept, off, moved] = [0, 1, 2].map((index) => liveShiftOf(demo.db, index)) as [Row, Row, Row];
  expect([kept, off, moved].map(isShown)).toEqual([true, true, true]);

  off.set({ 'cancelled-at': demo.db.calendar.now });
  moved.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(3, '07:00') });
  await passMinute();
  await networkIdle();
  await waitFor(() => expect([kept, off, moved].map(isShown)).toEqual([true, false, false]));
});

test('a late driver whose job is put on hold meanwhile is marked, so that nobody calls them to come', async () => {
  const passMinute = controlTimers();
  const { demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const { plan, shift } = addWorkingShift(db, db.calendar.minutesAfter(-30));
  assignDriver(shift, db.add('users', { name: 'Nora Late' }));
  await visit(AT);
  const row = () => screen.getByRole('button', { name: /Nora Late/ });
  await waitFor(() => expect(row()).toHaveTextContent(/Not checked in/));

  plan.set({ 'is-on-hold': true });
  await passMinute();
  await waitFor(() => expect(row()).toHaveTextContent(/On hold.*Not checked in/));
});

test('a driver with two driver days counts with both', async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  const all = (await rows('Drivers')).length;
  await networkIdle();
  const expected = screen.getByText(/^of \d+ expected$/).textContent;

  const driver = liveShiftOf(demo.db).one('seller-operations-contact');
  liveShiftOf(demo.db, 1).set({ 'seller-operations-contact': driver });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await waitFor(async () => expect(await rows('Drivers')).toHaveLength(all - 1));
  expect(screen.getByText(/^of \d+ expected$/)).toHaveTextContent(expected);
});

test('a driver who has gone on to another job is shown at work there, although the first one has no time card yet', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: AT,
    prepare({ db }) {
      const second = liveShiftOf(db);
      const { shift: first } = addWorkingShift(db, db.calendar.at(0, '02:00'));
      assignDriver(first, second.one('seller-operations-contact') ?? null);
      first.set({ 'trucker-shift-set': second.one('trucker-shift-set') });
    },
  });
  const driver = liveShiftOf(demo.db).one('seller-operations-contact')?.text('name') ?? '';
  const row = (await rows('Drivers')).find(({ textContent }) => textContent?.includes(driver));

  expect(row).toHaveTextContent(/Test Strip.* · last .*next due .*In \d/);
});

test("a driver's shifts stand in order of time, whichever was planned first", () => {
  const [today, lastNight] = [{}, {}];
  const shift = (id: string, startAt: string, truckerShiftSet: object) =>
    ({ id, driverId: '1', startAt: new Date(startAt), truckerShiftSet }) as unknown as StatusShift;
  const [entry] = entriesOf([
    shift('noon', '2030-05-14T12:00Z', today),
    shift('night', '2030-05-13T22:00Z', lastNight),
    shift('morning', '2030-05-14T06:00Z', today),
  ]);

  expect(entry?.shifts.map(({ id }) => id)).toEqual(['morning', 'noon', 'night']);
});

test('a driver who worked last night is late for the next shift until they are at work there', () => {
  const now = new Date('2030-05-14T08:30Z');
  const shift = (id: string, startAt: string, hasBegun: boolean) =>
    ({
      id,
      driverId: '1',
      startAt: new Date(startAt),
      truckerShiftSet: {},
      isActiveAt: () => true,
      hasBegunAt: () => hasBegun,
    }) as unknown as StatusShift;
  const entry = (hasBegun: boolean) =>
    entriesOf([
      shift('today', '2030-05-14T08:00Z', hasBegun),
      shift('last night', '2030-05-13T20:00Z', true),
    ])[0];

  expect([false, true].map((hasBegun) => entry(hasBegun)?.isLateAt(now))).toEqual([true, false]);
  expect([false, true].map((hasBegun) => entry(hasBegun)?.currentShiftAt(now)?.id)).toEqual([
    'last night',
    'today',
  ]);
});

test('a driver who is at work since last night keeps the loads of the evening, and can be refreshed alone', async () => {
  const nightOf = (db: Rows) => db.where('job-production-plans', { 'job-name': 'Overnight Grinding' })[0];
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: AT,
    prepare: ({ db }) =>
      db.add('material-transactions', {
        status: 'accepted',
        'transaction-at': db.calendar.at(-1, '22:00'),
        trip: db.add('trips', {
          'tender-job-schedule-shift': nightOf(db)?.one(
            'job-schedule-shifts.accepted-broker-tender-job-schedule-shift',
          ),
        }),
      }),
  });
  const row = (await screen.findByText(/Overnight Grinding/)).closest('button');
  const plan = nightOf(demo.db);
  expect(row).toHaveTextContent('Tue 8:00 PM');
  await waitFor(() => expect(row).toHaveTextContent('last 10:00 PM'));
  await user.click(row ?? document.body);
  // Finds the driver's button. The page's own refresh button has no text.
  const refresh = await screen.findByText('Refresh', undefined, { timeout: 30_000 });
  await networkIdle();

  plan?.many('job-schedule-shifts')[0]?.set({ 'start-at': demo.db.calendar.at(-1, '20:15') });
  await user.click(refresh);
  await waitFor(() => expect(row).toHaveTextContent('8:15 PM'));
});

test("after midnight the evening's page still says where its drivers are", async () => {
  const { demo } = await startApp({
    as: 'planner',
    now: new Date('2026-06-11T05:40:00Z'),
    at: `${AT}?start-on=2026-06-10`,
  });
  const driver = liveShiftOf(demo.db).one('seller-operations-contact')?.text('name') ?? '';

  const row = (await rows('Drivers')).find(({ textContent }) => textContent.includes(driver));
  await waitFor(() => expect(row).toHaveTextContent(/Arrive|Depart|Start work|Stop work/));
});

test("today's drivers show although last night's cannot be loaded, and a later poll brings these", async () => {
  const passMinute = controlTimers();
  const { demo } = await startApp({
    as: 'planner',
    at: AT,
    prepare: ({ faults }) => faults.add({ path: 'active_as_of', status: 500 }),
  });
  await rows('Drivers');
  expect(screen.queryByText(/Overnight Grinding/)).toBeNull();

  demo.faults.clear();
  await passMinute();
  await screen.findByText(/Overnight Grinding/);
});

test('a poll that moves an open driver to another group keeps what is being typed, and brings the track up to date', async () => {
  const passMinute = controlTimers();
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: `${AT}?groupBy=siteEventType` });
  const shift = liveShiftOf(demo.db);
  const name = shift.one('seller-operations-contact')?.text('name') ?? '';
  const row = () =>
    screen.getAllByText(name).flatMap((each) => each.closest('button') ?? [])[0] as HTMLElement;
  const group = () => row().closest('ul')?.getAttribute('aria-label');
  await screen.findByText('Arrive Site');
  await networkIdle();
  const before = group();

  await user.click(row());
  const comment = await screen.findByPlaceholderText(/^Write a comment/, undefined, { timeout: 30_000 });
  await user.type(comment, 'Hi');
  await networkIdle();
  const asked = demo.requests.length;

  demo.db.add('site-events', {
    'event-type': 'stop_work',
    'event-kind': 'unload',
    'event-at': demo.db.calendar.minutesAfter(0),
    'tender-job-schedule-shift': shift,
  });
  await passMinute();
  await networkIdle();
  expect(comment.isConnected).toBe(true);
  expect([comment.textContent, group()]).toEqual(['Hi', before]);
  expect(demo.requests.slice(asked).some(({ address }) => address.includes('driver-movements'))).toBe(true);

  await user.click(row());
  await waitFor(() => expect(group()).toBe('Stop Work'));
});

test('when it rains and all shifts are called off, a driver stays listed while the user writes to them', async () => {
  const passMinute = controlTimers();
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  const shift = liveShiftOf(demo.db, 1);
  const name = shift.one('seller-operations-contact')?.text('name') ?? '';
  const row = (await rows('Drivers')).find(({ textContent }) => textContent.includes(name));
  await user.click(row ?? document.body);
  const comment = await screen.findByPlaceholderText(/^Write a comment/, undefined, { timeout: 30_000 });
  await user.type(comment, 'Go home');

  for (const each of demo.db.all('tender-job-schedule-shifts'))
    each.set({ 'cancelled-at': demo.db.calendar.now });
  await passMinute();
  await networkIdle();
  await screen.findByText('No shift left on this day');
  expect(comment).toBeVisible();

  await user.click(row ?? document.body);
  await waitFor(() => expect(row?.isConnected).toBe(false));
});

test('a refresh that fails for one driver does not show beneath the next', async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  const [first, second] = await rows('Drivers');
  await user.click(first ?? document.body);
  const refresh = await screen.findByText('Refresh', undefined, { timeout: 30_000 });
  await networkIdle();

  demo.faults.add({ path: SHIFTS, status: 422, detail: 'Not now' });
  await user.click(refresh);
  await screen.findByText('Not now');
  demo.faults.clear();

  await user.click(second ?? document.body);
  await screen.findByText('Refresh');
  expect(screen.queryByText('Not now')).toBeNull();
});

test('a half-written comment stays while another driver is open', async () => {
  const { user } = await startApp({ as: 'planner', at: AT });
  const [first, second] = await rows('Drivers');
  await user.click(first ?? document.body);
  const comment = await screen.findByPlaceholderText(/^Write a comment/, undefined, { timeout: 30_000 });
  await user.type(comment, 'Running la');

  await user.click(second ?? document.body);
  expect(comment).not.toBeVisible();
  await user.click(first ?? document.body);
  expect(comment).toBeVisible();
  expect(comment).toHaveValue('Running la');
});

test('closing a group leaves the others open, and opening one closes them and picks its drivers', async () => {
  const { user, router } = await startApp({ as: 'planner', at: `${AT}?groupBy=planId` });
  await rows(/Collector Road Paving/);
  const toggles = () => screen.getAllByRole('button', { name: /^(Open|Close) / });
  const open = () => toggles().map((toggle) => toggle.getAttribute('aria-expanded') === 'true');
  const [first] = toggles();
  const others = open().slice(1);
  expect(others).toContain(true);

  await user.click(first ?? document.body);
  expect(open()).toEqual([false, ...others]);
  expect(router.current?.query).not.toHaveProperty('driverIds');

  await user.click(first ?? document.body);
  expect(open()).toEqual([true, ...others.map(() => false)]);
  expect(router.current?.query).toMatchObject({ driverIds: expect.stringMatching(/^\d/) });
});

test('another day is loaded whole, also after a failure', async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  await rows('Drivers');
  await networkIdle();

  demo.faults.add({ path: SHIFTS, drop: true });
  const asked = demo.requests.length;
  await user.click(screen.getByRole('button', { name: 'Previous day' }));
  const retry = await screen.findByRole('button', { name: /Try again/i });
  expect(screen.queryByText('Nobody drives on this day')).toBeNull();

  demo.faults.clear();
  await user.click(retry);
  await rows('Drivers');
  await networkIdle();
  expect(demo.requests.slice(asked).some(({ address }) => address.includes('updated-at-min'))).toBe(false);
});

test('a past day has no present positions, and says when its site events are missing', async () => {
  const { user, demo, router, networkIdle } = await startApp({ as: 'planner', at: AT });
  await rows('Drivers');
  await networkIdle();

  demo.faults.add({ path: '/v1/site-events', status: 500 });
  await user.click(screen.getByRole('button', { name: 'Previous day' }));
  expect(await screen.findByText('Site events could not be loaded')).toBeVisible();

  demo.faults.clear();
  const [first] = await rows('Drivers');
  await user.click(first ?? document.body);
  const asked = demo.requests.length;
  await user.click((await screen.findAllByRole('button', { name: 'Refresh' })).at(-1) ?? document.body);
  await networkIdle();
  const refreshed = demo.requests.slice(asked).map(({ address }) => address);
  expect(refreshed.some((address) => address.startsWith(SHIFTS))).toBe(true);
  // Nobody is at work on this day, so this driver's position is not loaded. Requests for today's drivers may still be running.
  const { driverIds } = router.current?.query ?? {};
  expect(driverIds).toMatch(/^\d+$/);
  expect(refreshed.filter((address) => address.includes(`estimates?filter[user]=${driverIds}&`))).toEqual([]);
});

test('choosing every trucker filters nothing, and one that is no longer a choice still does', () => {
  const shifts = ['1', '2', null].map((id) => ({
    truckerShiftSet: id && { trucker: { id } },
  })) as unknown as StatusShift[];
  const kept = (...ids: string[]) =>
    filterShifts(shifts, {
      time: 'all',
      selectedIds: (name) => (name === 'truckers' ? ids : []),
      choicesOf: (name) => choicesOf(name === 'truckers' ? shifts : [], name),
    }).length;

  expect([kept(), kept('1', '2'), kept('1'), kept('8', '9'), kept('1', '9')]).toEqual([3, 3, 1, 0, 1]);
});

test.each([
  [
    'the mean of the measured cycles',
    [{ cycleMinutes: 30 }, { cycleMinutes: null }, { cycleMinutes: 50 }],
    {},
    40,
  ],
  ['the planned drive with 8 minutes at each end', [{}], { drivingMinutesPerCycle: 30 }, 46],
  ['nothing to go by', [], { materialSiteMinutesPerCycle: 5 }, undefined],
])('a cycle takes: %s', (_, tickets, plan, expected) => {
  expect(averageCycleMinutes(tickets, plan)).toBe(expected);
});

test('a truck is headed to where its load goes, then back for the next, and first to the start', () => {
  const site = (id: string) => ({ id, name: id, addressLatitude: '41', addressLongitude: '-88' });
  const at = (minute: number) => new Date(2030, 0, 1, 8, minute);
  const [plant, job] = [site('plant'), site('job')];
  const start = { startAt: at(0), jobScheduleShift: { startSite: plant } };
  const loaded = {
    ...start,
    lastMaterialTransaction: { transactionAt: at(10), trip: { origin: plant, destination: job } },
  };
  const unloaded = { eventAt: at(40), eventType: 'depart_site', eventKind: 'unload' } as const;

  expect(currentLeg(start, [])).toMatchObject({ to: plant, isHeadedToDestination: false });
  expect(currentLeg(loaded, [{ ...unloaded, eventAt: at(5) }])).toMatchObject({ to: job, since: at(10) });
  expect(currentLeg(loaded, [unloaded])).toMatchObject({
    to: plant,
    isHeadedToDestination: false,
    since: at(40),
  });
});

test('an event is placed at the nearest site within three miles', () => {
  const site = (addressLatitude: number) => ({ addressLatitude, addressLongitude: -88 });
  const [near, nearer, far] = [site(41.04), site(41.01), site(41.05)];
  const point = { latitude: 41, longitude: -88 };

  expect(nearbySite(point, [near, nearer])).toBe(nearer);
  expect(nearbySite(point, [far])).toBeUndefined();
});
