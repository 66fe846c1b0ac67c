import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

const AT = '/browse/branches/1/checkin-rundown';
const rows = async () =>
  within(await screen.findByRole('list', { name: 'Shifts' })).findAllByRole('listitem');
const daysOf = (requests: readonly { address: string }[]) =>
  requests.flatMap(({ address }) => /start-date-min\]=([\d-]+)/.exec(decodeURIComponent(address))?.[1] ?? []);

test('the rundown begins with the drivers who are overdue, says whose job is on hold, and narrows to who is not in or not assigned', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const missing = demo.db.where('job-production-plans', { 'job-name': 'Sidewalk Stone' })[0];
  missing?.set({ 'is-on-hold': true });
  const driver = missing?.one('job-schedule-shifts.accepted-driver')?.text('name') ?? '';
  demo.db.add('expected-time-of-arrivals', {
    'tender-job-schedule-shift': missing?.one(
      'job-schedule-shifts.accepted-broker-tender-job-schedule-shift',
    ),
    unsure: true,
  });
  await visit(AT);

  const texts = (await rows()).map(({ textContent }) => textContent ?? '');
  expect(texts.find((text) => text.includes(driver))).toMatch(
    /On hold.*Not checked in.*Arrival not sure yet/,
  );
  expect(texts.findLastIndex((text) => text.includes('Not checked in'))).toBeLessThan(
    texts.findIndex((text) => text.includes('Unassigned')),
  );

  await pickOption(user, 'Check-in', 'Not checked in');
  await waitFor(() => expect(screen.queryByText(/^In /)).toBeNull());
  await pickOption(user, 'Driver', 'Unassigned');
  await waitFor(() => expect(screen.queryByText('Not checked in', { selector: 'li *' })).toBeNull());
  expect((await rows()).length).toBeGreaterThan(0);
});

test('whoever takes over from a late driver is not expected as late as that driver', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.minutesAfter(30));
  db.add('expected-time-of-arrivals', {
    'tender-job-schedule-shift': shift,
    'expected-at': db.calendar.minutesAfter(120),
    'created-at': db.calendar.minutesAfter(-10),
    note: 'Flat tire',
  });
  const next = db.add('users', { name: 'Nora Next' });
  assignDriver(shift, next);
  await visit(AT);

  const row = (await rows()).find(({ textContent }) => textContent?.includes('Nora Next'));
  expect(row).not.toHaveTextContent(/Expected|Flat tire/);
});

test('the search page has its own names in the address, and passes its choices to the list and back', async () => {
  const choices = 'start-date=2026-06-01&selected-checkin-status=not-checked-in';
  const { user, router } = await startApp({
    as: 'planner',
    at: `${AT}/search?${choices}&selected-checkin-time-status=late`,
  });

  await user.click(await screen.findByRole('button', { name: 'Go' }));
  await waitFor(() =>
    expect(router.current?.query).toEqual({
      startDate: '2026-06-01',
      checkInStatus: 'not-checked-in',
      selectedCheckinTimeStatus: 'late',
    }),
  );

  await user.click(await screen.findByRole('link', { name: 'Search' }));
  await screen.findByRole('button', { name: 'Go' });
  expect(router.current?.query).toMatchObject({
    'start-date': '2026-06-01',
    'selected-checkin-status': 'not-checked-in',
    'selected-checkin-time-status': 'late',
  });
});

test('a driver who has checked in since the page was opened is not called missing, although nobody touches the page', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { app, demo } = await startApp({ as: 'planner', at: AT });
  const missing = () => screen.queryAllByText('Not checked in', { selector: 'li *' });
  await rows();
  expect(missing()).not.toEqual([]);

  app.use(IdleDetector).isUserIdle = true;
  for (const shift of demo.db.all('tender-job-schedule-shifts'))
    demo.db.add('service-events', {
      'tender-job-schedule-shift': shift,
      kind: 'ready_to_work',
      'occurred-at': demo.db.calendar.now,
    });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  await waitFor(() => expect(missing()).toEqual([]));
});

test('a check-in is nearby up to one mile, and an unknown distance says nothing', async () => {
  const { store } = await startApp({ as: 'planner' });
  const nearby = (miles: number | null) =>
    store.create('checkin-rundown.service-event', { milesToStartSite: miles }).isNearby;

  expect([nearby(1), nearby(1.2), nearby(0), nearby(null)]).toEqual([true, false, null, null]);
});

test('a check-in without a distance does not ask for its shift', async () => {
  const { demo, networkIdle } = await startApp({
    as: 'planner',
    at: AT,
    prepare: (server) => {
      server.namesOnlyIncluded = true;
      for (const event of server.db.all('service-events')) event.set({ 'miles-to-start-site': null });
    },
  });
  await rows();
  await networkIdle();

  expect(screen.getAllByText(/^In /)).not.toEqual([]);
  expect(demo.requests.filter(({ address }) => address.includes('/service-events/'))).toEqual([]);
});

test('the details of a list that was shown before are not loaded again, but the list is', async () => {
  const { demo, visit, networkIdle } = await startApp({ as: 'planner', at: AT });
  await rows();
  await networkIdle();
  await visit('/browse/branches/1/driver-days');

  const asked = demo.requests.length;
  await visit(AT);
  await rows();
  await networkIdle();
  const shifts = demo.requests
    .slice(asked)
    .filter(({ address }) => address.startsWith('/v1/job-schedule-shifts'));
  expect(shifts.length).toBeGreaterThan(0);
  expect(shifts.filter(({ address }) => address.includes('filter[id]'))).toEqual([]);
});

test("last night's drivers who are still at work are run down with today's, or a notice says that they are missing", async () => {
  const { demo, user } = await startApp({
    as: 'planner',
    at: AT,
    now: new Date('2026-06-11T03:35-05:00'),
    prepare: ({ db, faults }) => {
      faults.add({ path: 'start-at-min', status: 500 });
      addWorkingShift(db, db.calendar.at(-1, '06:00')).plan.set({ 'job-name': 'Day Before' });
      addWorkingShift(db, db.calendar.at(-1, '21:00')).plan.set({ 'job-name': 'Last Night' });
      addWorkingShift(db, db.calendar.at(0, '03:30')).plan.set({ 'job-name': 'Early Start' });
    },
  });
  const row = async (name: RegExp) => (await screen.findByText(name)).closest('li');

  expect(await row(/Early Start/)).toHaveTextContent('Not checked in');
  await screen.findByText("Last night's shifts could not be loaded");
  demo.faults.clear();
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  expect(await row(/Last Night/)).toHaveTextContent('Not checked in');
  expect(await row(/Last Night/)).toHaveTextContent('Wed 9:00 PM');
  expect(await row(/Early Start/)).not.toHaveTextContent('Thu');
  expect(screen.queryByText(/Day Before/)).toBeNull();
});

test('a page that was open yesterday begins with today when the user comes back', async () => {
  const { clock, demo, router, visit } = await startApp({ as: 'planner', at: AT });
  await rows();
  const page = router.current?.name;
  await visit('/browse/branches/1');
  const before = demo.requests.length;
  clock.advance(24 * 3_600_000);

  act(() => router.navigate({ to: page }));
  await rows();
  expect(daysOf(demo.requests.slice(before))).toContain(demo.db.calendar.day(0));
});

test('a page that was left open overnight loads today as soon as the user chooses it', async () => {
  const { clock, demo } = await startApp({ as: 'planner', at: AT });
  await rows();
  const before = demo.requests.length;
  clock.advance(24 * 3_600_000);

  const today = demo.db.calendar.day(0);
  fireEvent.change(screen.getByRole('textbox', { name: 'Date' }), { target: { value: today } });
  await waitFor(() => expect(daysOf(demo.requests.slice(before))).toContain(today));
});
