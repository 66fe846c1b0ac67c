import type { Database } from '@demo/database/database';
import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { LIVE_PLAN_NAME } from '@demo/domains/truck-movements/live-plan';
import { parkingSitesOf } from '@features/driver-days/day-page/parking-sites';
import { overtimeOf, shareOvertime, workedMinutes } from '@features/time-cards/day-gaps/overtime';
import { addMinutes } from '@lib/dates/instant';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { summarize } from './shift-summaries';
import { shiftWarnings } from './shift-warnings';

const AT = '/browse/branches/1/driver-days';
const START = new Date('2030-05-14T12:00:00Z');
const at = (minutes: number) => addMinutes(START, minutes);

function shift(from: number | null, to = 0) {
  const card = from === null ? [] : [{ startAt: at(from), endAtDate: at(to), downMinutes: 0 }];
  return { impliedStartAt: START, jobScheduleShift: null, incidents: [], timeCards: card };
}

test.each([
  ['a gap is slack', [shift(0, 60), shift(100, 160)], [{}, { shiftSlack: 40 }]],
  ['minutes on two cards are an overlap', [shift(0, 60), shift(45, 90)], [{}, { shiftOverlapMinutes: 15 }]],
  ['cards that meet have neither', [shift(0, 60), shift(60, 90)], [{}, {}]],
  ['a shift without a card parts the others', [shift(0, 60), shift(null), shift(30, 90)], [{}, {}, {}]],
])('%s', (_, shifts, expected) => {
  expect(
    summarize(shifts).map(({ shiftSlack, shiftOverlapMinutes }) => ({ shiftSlack, shiftOverlapMinutes })),
  ).toEqual(expected.map((each) => ({ shiftSlack: undefined, shiftOverlapMinutes: undefined, ...each })));
});

test('overtime counts from the longest threshold, and 0 means none', () => {
  const quantities = [
    { quantity: 1.5, isOvertimeHour: true },
    { quantity: 9, isOvertimeHour: false },
  ];
  const after = (hours: number | null) => ({
    hoursAfterWhichOvertimeApplies: hours,
    timeCards: [{ serviceTypeUnitOfMeasureQuantities: quantities }],
  });

  expect(overtimeOf([after(8), after(10)], 11)).toEqual({ total: 1, allocated: 3 });
  expect(overtimeOf([after(0), after(null)], 11)).toMatchObject({ total: 0 });
});

test.each([
  ['apart', [shift(0, 60), shift(100, 160)], 120],
  ['that start or end at a check-in, seconds after the minute', [shift(0.5, 60.5), shift(60.5, 120)], 120],
  ['that overlap', [shift(0, 60), shift(45, 90)], 90],
  ['within another', [shift(0, 90), shift(15, 30), shift(60, 120)], 120],
  ['with a shift between them that has none', [shift(0, 60), shift(null), shift(30, 90)], 90],
])('each worked minute counts once on cards %s', (_, shifts, minutes) => {
  expect(workedMinutes(summarize(shifts))).toBe(minutes);
});

test('down minutes are not worked', () => {
  const cards = [0, 600].map((from) => ({
    startAt: at(from),
    endAt: at(from + 300),
    timeCard: { downMinutes: 30 },
  }));

  expect(workedMinutes(cards)).toBe(540);
});

test.each([
  ['the last hours of the day', 3, [8, 4], false, [0, 3]],
  ['more than the last card has', 4.75, [8.5, 4.25], false, [0.5, 4.25]],
  ['the same part of every card', 3, [8, 4], true, [2, 1]],
  ['a part that does not come out even', 1, [3, 3, 3], true, [0.34, 0.33, 0.33]],
  ['no hours at all', 2, [0, 0], true, [0, 0]],
])('overtime is put on %s', (_, overtime, hours, isSplit, expected) => {
  expect(shareOvertime(overtime, hours, isSplit)).toEqual(expected);
});

test('a card is warned of what the shift tells otherwise, once the server has told it', () => {
  const card = { startAt: at(0), endAtDate: at(60), downMinutes: 5 };
  const meta = {
    ready_to_work: null,
    shift_implied_time_card_start_at: at(10).toISOString(),
    last_material_transaction_at: at(70).toISOString(),
    estimated_down_minutes: 20,
  };

  expect(shiftWarnings({ startAt: START, meta: {} }, card, at(90))).toEqual([]);
  expect(shiftWarnings({ startAt: START, meta }, card, at(90))).toEqual([
    'No check-in',
    'Starts before the check-in',
    'Ends before the last ticket',
    '20min down are not on the card',
  ]);
});

test('a card that shows the minutes of the check-in and of the last ticket fits them', () => {
  const seconds = (minutes: number) => new Date(Number(at(minutes)) + 25_000).toISOString();
  const meta = {
    ready_to_work: {},
    shift_implied_time_card_start_at: seconds(3),
    last_material_transaction_at: seconds(60),
  };

  expect(
    shiftWarnings({ startAt: START, meta }, { startAt: at(3), endAtDate: at(60), downMinutes: 0 }, at(90)),
  ).toEqual([]);
});

test('a card is missed only where the shift is over and expects one', async () => {
  await startApp({
    as: 'planner',
    at: AT,
    prepare({ db }) {
      for (const [hours, isExpecting] of [
        [-9, true],
        [-9, false],
        [-1, true],
      ] as const) {
        const { shift } = addWorkingShift(db, db.calendar.minutesAfter(hours * 60));
        shift.set({ 'is-expecting-time-card': isExpecting });
        assignDriver(shift, db.get('users', 5));
      }
    },
  });
  const links = await screen.findAllByRole('link', { name: /Test Strip/ });

  const tones = links.map((link) =>
    within(link.closest('li') ?? document.body)
      .getByText('No time card')
      .closest('[data-tone]')
      ?.getAttribute('data-tone'),
  );
  expect(tones).toHaveLength(3);
  expect(tones.filter((tone) => tone === 'yellow')).toHaveLength(1);
});

test('a cancelled shift says so, and lacks no time card', async () => {
  await startApp({
    as: 'planner',
    at: AT,
    prepare({ db }) {
      for (const [hours, cancelledAt] of [
        [-9, db.calendar.now],
        [-8.5, null],
      ] as const) {
        const { shift } = addWorkingShift(db, db.calendar.minutesAfter(hours * 60));
        assignDriver(shift, db.get('users', 5));
        shift.set({ 'cancelled-at': cancelledAt });
      }
    },
  });
  const links = await screen.findAllByRole('link', { name: /Test Strip/ });

  const states = links.map(
    (link) => /Cancelled|No time card/.exec(link.closest('li')?.textContent ?? '')?.[0],
  );
  expect(states).toEqual(['Cancelled', 'No time card']);
});

test('a planner finds the day whose cards overlap, and opens it', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { calendar } = demo.db;
  await visit(`${AT}?startOn=${calendar.day(-6)}&endOn=${calendar.day(-4)}&showShiftOverlaps=true`);

  const overlap = await screen.findByText('Overlaps 30min');
  const shifts = within(overlap.closest('ul') ?? document.body);
  expect(shifts.getByRole('link', { name: /Ramp Widening/ })).toBeVisible();
  const name = overlap.closest('ul')?.getAttribute('aria-label')?.replace('Shifts of ', '') ?? '';

  await user.type(screen.getByRole('searchbox', { name: /Job Name/ }), 'Should');
  await waitFor(() => expect(screen.getAllByRole('link', { name: /Shoulder Stone/ })).toHaveLength(1));
  const day = screen.getByRole('link', { name }).getAttribute('href');
  await user.click(screen.getByRole('link', { name }));

  expect((await screen.findByText('Overtime')).parentElement).toHaveTextContent('4h, 15min');
  expect(screen.getByText('Overlaps 30min')).toBeVisible();

  await user.click(screen.getByRole('button', { name: 'Add Overtime' }));
  async function split() {
    const dialog = within(await screen.findByRole('dialog'));
    await user.click(dialog.getByRole('radio', { name: 'Split into shifts' }));
    await user.click(dialog.getByRole('button', { name: 'Save' }));
    return dialog;
  }
  demo.faults.add({ method: 'PATCH', path: '/v1/time-cards', status: 422, detail: 'Locked', times: 1 });
  const refused = await split();
  await refused.findByText('Locked');
  await user.click(refused.getByRole('button', { name: 'Cancel' }));
  await user.click(screen.getByRole('button', { name: 'Change Overtime' }));
  await split();
  expect(await screen.findByText('4h, 15min on the cards')).toBeVisible();
  // The server has refused one card after its overtime was saved. Another try saves that card again.
  const saves = demo.requests.filter(
    ({ method, address }) => method === 'PATCH' && address.includes('/v1/time-cards/'),
  );
  expect(saves).toHaveLength(3);

  // Corrected hours may leave no overtime for the day. The overtime on the cards is still billed, so the page must show it.
  for (const { address } of saves) {
    const card = demo.db.get('time-cards', /time-cards\/(\d+)/.exec(address)?.[1] ?? '');
    card.set({ 'end-at': addMinutes(new Date(card.text('start-at')), 60).toISOString() });
  }
  await visit('/browse');
  await visit(day ?? '');
  expect((await screen.findByText('Overtime')).parentElement).toHaveTextContent('None4h, 15min on the cards');
  expect(screen.getByRole('button', { name: 'Change Overtime' })).toBeVisible();
});

test('a day’s overtime is put on all of its cards although the page is left at once', async () => {
  const { user, demo, visit, networkIdle } = await startApp({ as: 'planner' });
  const { calendar } = demo.db;
  await visit(`${AT}?startOn=${calendar.day(-6)}&endOn=${calendar.day(-4)}&showShiftOverlaps=true`);
  const overlap = await screen.findByText('Overlaps 30min');
  const name = overlap.closest('ul')?.getAttribute('aria-label')?.replace('Shifts of ', '') ?? '';
  await user.type(screen.getByRole('searchbox', { name: /Job Name/ }), 'Should');
  await waitFor(() => expect(screen.getAllByRole('link', { name: /Shoulder Stone/ })).toHaveLength(1));
  await user.click(screen.getByRole('link', { name }));
  await user.click(await screen.findByRole('button', { name: 'Add Overtime' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('radio', { name: 'Split into shifts' }));

  const saved = () =>
    demo.requests.flatMap(
      ({ method, address }) =>
        (method !== 'GET' && /\/v1\/(time-cards\/|service-type)[a-z-]*/.exec(address)?.[1]) || [],
    );
  const release = demo.faults.hold({ method: 'POST', path: '/v1/service-type-unit-of-measure-quantities' });
  await user.click(dialog.getByRole('button', { name: 'Save' }));
  await visit('/browse/branches/1/job-production-plans');
  release();
  await networkIdle();
  await waitFor(() =>
    expect(saved()).toEqual(['service-type', 'time-cards/', 'service-type', 'time-cards/']),
  );
});

test("the list begins with the branch's today, and keeps its days after midnight", async () => {
  const { user, demo, clock } = await startApp({
    as: 'planner',
    at: AT,
    // This is half past midnight for the company, but half past ten in the evening for this branch.
    now: new Date('2026-06-10T05:30:00Z'),
    prepare: ({ db }) => db.get('brokers', 1).set({ 'default-time-zone-id': 'America/Los_Angeles' }),
  });
  const shown = () => screen.findAllByRole('list', { name: /^Shifts of/ });
  await shown();
  const asked = demo.requests.filter(({ address }) => address.startsWith('/v1/trucker-shift-sets?'));
  expect(asked[0]?.address).toContain('filter[start-on-min]=2026-06-09');

  clock.advance(2 * 60 * 60_000);
  await user.click(screen.getByRole('switch', { name: 'Overlaps' }));
  expect((await shown()).length).toBeGreaterThan(0);
});

test('a day on which nobody starts says so, also when driver days without shifts are left', async () => {
  await startApp({
    as: 'planner',
    at: AT,
    prepare: ({ faults }) =>
      faults.add({
        path: '/v1/trucker-shift-sets',
        body: JSON.stringify({
          data: [
            {
              type: 'trucker-shift-sets',
              id: '900',
              relationships: { 'tender-job-schedule-shifts': { data: [] } },
            },
          ],
        }),
      }),
  });

  await screen.findByText('Nobody drove');
});

test('a switch that leaves no driver day says so, and not that nobody drove', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: AT,
    prepare({ db }) {
      for (const plan of db.all('job-production-plans')) plan.set({ 'business-unit': 1 });
    },
  });
  await screen.findAllByRole('list', { name: /^Shifts of/ });

  await user.click(screen.getByRole('switch', { name: 'Without Business Unit' }));
  await screen.findByText(/Switch off/);
  expect(screen.queryByText('Nobody drove')).toBeNull();
});

test("another of the driver's days opens with the same view of its locations", async () => {
  const { user, demo, router, visit } = await startApp({ as: 'planner' });
  const day = liveShiftOf(demo.db).one('trucker-shift-set');
  await visit(`${AT}/${day?.id}?selectedView=calendar&selectedLocationsView=chart`);

  const [other] = await screen.findAllByRole('button', { name: /^\d+ shifts?$/ });
  await user.click(other ?? document.body);
  await waitFor(() => expect(router.current?.params.trucker_shift_set_id).not.toBe(day?.id));
  expect(router.current?.query).toEqual({ selectedLocationsView: 'chart' });
});

test("a customer opens a day's time card beneath its own shift", async () => {
  const { user, demo, router, visit } = await startApp({ as: 'customer' });
  const card = demo.db
    .all('time-cards')
    .find(
      (each) => each.one('customer')?.id === '1' && each.one('accepted-customer-tender-job-schedule-shift'),
    );
  const day = card?.one('tender-job-schedule-shift.trucker-shift-set');
  await visit(`/browse/branches/1/customers/1/driver-days/${day?.id}`);

  await user.click(await screen.findByRole('link', { name: card?.text('ticket-number') || `#${card?.id}` }));
  await waitFor(() =>
    expect(router.current?.path).toMatch(
      new RegExp(`^/browse/branches/1/customers/1/shifts/\\d+/time-cards/${card?.id}$`),
    ),
  );
});

test('a customer cannot enter the hours of a trucker that the branch has hired, nor the branch those of a cancelled shift', async () => {
  const { demo, visit } = await startApp({
    as: 'customer',
    prepare: ({ db }) => db.all('customer-truckers').forEach((link) => link.remove()),
  });
  const shift = demo.db
    .all('tender-job-schedule-shifts')
    .find(
      (each) =>
        each.one('trucker-shift-set') &&
        each.one('job-schedule-shift.customer')?.id === '1' &&
        each.many('time-cards').length === 0,
    );
  const page = `driver-days/${shift?.one('trucker-shift-set')?.id}`;
  const buttons = () => screen.queryAllByRole('button', { name: /(Add|Requisition) Time Card/ });

  await visit(`/browse/branches/1/customers/1/${page}`);
  await screen.findByText('This shift has no time card yet.');
  await waitFor(() => expect(buttons()).toEqual([]));

  cleanup();
  const branch = await startApp({ as: 'planner', at: `/browse/branches/1/${page}` });
  await screen.findByText('This shift has no time card yet.');
  expect(buttons()).toHaveLength(2);

  branch.demo.db
    .get('tender-job-schedule-shifts', shift?.id ?? '')
    .set({ 'cancelled-at': branch.demo.db.calendar.now });
  await branch.visit('/browse/branches/1');
  await branch.visit(`/browse/branches/1/${page}`);
  await screen.findByText('This shift was cancelled.');
  expect(buttons()).toEqual([]);
});

test("a plan's incident counts on the shift that it names, and minutes of two incidents count once", async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const shift = demo.db
    .all('time-cards')
    .flatMap((card) => card.one('tender-job-schedule-shift') ?? [])
    .find((worked) => demo.db.where('incidents', { 'tender-job-schedule-shift': worked }).length === 0);
  const day = shift?.one('trucker-shift-set');
  const plan = shift?.one('job-schedule-shift.job.job-production-plan');
  const add = (subject: Row | undefined, from: number, until: number) =>
    demo.db.add('incidents', {
      subject,
      'tender-job-schedule-shift': shift,
      'start-at': at(from).toISOString(),
      'end-at': at(until).toISOString(),
    });
  add(plan, 0, 30);
  // The driver has reported the same standstill.
  add(shift, 5, 37);

  await visit(`${AT}/${day?.id}`);
  expect(await screen.findByText(/37min of incidents/)).toBeVisible();
});

/** Returns the working shift on the job with this name. */
function shiftOn(jobName: string, db: Database): Row {
  const [plan] = db.where('job-production-plans', { 'job-name': jobName });
  const shift = plan?.many('job-schedule-shifts')[0]?.one('accepted-broker-tender-job-schedule-shift');
  if (!shift) throw new Error(`Nobody works on ${jobName}`);

  return shift;
}

test('whoever still worked at midnight follows the filters, and may fail without the rest', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const night = shiftOn('Overnight Grinding', demo.db);
  // This shift began after midnight, so it is found only through its driver day.
  shiftOn('Sidewalk Stone', demo.db).set({ 'trucker-shift-set': night.one('trucker-shift-set') });
  const name = `Shifts of ${night.one('seller-operations-contact')?.text('name')}`;

  const at = `${AT}?isShowingOvernightDriverDays=true&loadShiftStats=true`;
  demo.faults.add({ path: '/v1/tender-job-schedule-shifts', status: 500 });
  await visit(at);
  const retries = await screen.findAllByRole('button', { name: /Try again/i });
  expect(screen.getAllByRole('list', { name: /^Shifts of/ }).length).toBeGreaterThan(0);

  demo.faults.clear();
  for (const retry of retries) await user.click(retry);
  const shifts = within(await screen.findByRole('list', { name }));
  expect(shifts.getByRole('link', { name: /Overnight Grinding/ })).toBeVisible();
  expect(shifts.getByRole('link', { name: /Sidewalk Stone/ })).toBeVisible();
  expect(await shifts.findByText('No check-in')).toBeVisible();

  await visit(`${at}&isManaged=no`);
  await waitFor(() => expect(screen.queryByRole('list', { name })).toBeNull());
});

test("before dawn, today's list leads to the drivers who are at work since last night", async () => {
  const { user } = await startApp({ as: 'planner', at: AT, now: new Date('2026-06-11T03:40-05:00') });

  await screen.findByText(/^Still at work from the night before: \d+ drivers\.$/);
  await user.click(screen.getByRole('button', { name: 'Show' }));
  expect((await screen.findAllByText(new RegExp(LIVE_PLAN_NAME))).length).toBeGreaterThan(0);
});

test('a night that runs late is still at work, until a time card says when it ended', async () => {
  const { demo, visit, networkIdle } = await startApp({
    as: 'planner',
    at: AT,
    now: new Date('2026-06-11T07:45-05:00'),
    prepare({ db }) {
      const planned = shiftOn('Overnight Grinding', db).one('job-schedule-shift');
      planned?.set({ 'end-at': db.calendar.at(0, '06:30') });
    },
  });
  await screen.findByText('Still at work from the night before: 1 driver.');

  demo.db.add('time-cards', {
    'tender-job-schedule-shift': shiftOn('Overnight Grinding', demo.db),
    'start-at': demo.db.calendar.at(-1, '20:00'),
    'end-at': demo.db.calendar.at(0, '07:15'),
  });
  await visit('/now');
  await visit(AT);
  await screen.findAllByRole('list', { name: /^Shifts of/ });
  await networkIdle();
  expect(screen.queryByText(/^Still at work/)).toBeNull();
});

test('an open list shows the time cards that come in, also of those who worked all night', async () => {
  const { app, demo } = await startApp({
    as: 'planner',
    at: AT,
    now: new Date('2026-06-11T07:45-05:00'),
    prepare({ db }) {
      const planned = shiftOn('Overnight Grinding', db).one('job-schedule-shift');
      planned?.set({ 'end-at': db.calendar.at(0, '06:30') });
    },
  });
  await screen.findByText('Still at work from the night before: 1 driver.');
  const today = shiftOn('Curb Backfill', demo.db);
  const name = `Shifts of ${today.one('seller-operations-contact')?.text('name')}`;
  const shifts = within(await screen.findByRole('list', { name }));
  expect(shifts.queryByText('Submitted')).toBeNull();

  for (const shift of [today, shiftOn('Overnight Grinding', demo.db)])
    demo.db.add('time-cards', {
      'tender-job-schedule-shift': shift,
      'start-at': demo.db.calendar.at(-1, '20:00'),
      'end-at': demo.db.calendar.at(0, '07:15'),
      status: 'submitted',
    });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await shifts.findByText('Submitted');
  await waitFor(() => expect(screen.queryByText(/^Still at work/)).toBeNull());
});

test('a shift that joins a listed day shows its job', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: AT });
  const held = shiftOn('Curb Backfill', demo.db);
  const name = `Shifts of ${held.one('seller-operations-contact')?.text('name')}`;
  await screen.findByRole('list', { name });

  shiftOn('Sidewalk Stone', demo.db).set({ 'trucker-shift-set': held.one('trucker-shift-set') });
  await visit(`${AT}?withMissingTimeCardApprovals=true`);
  const shifts = within(await screen.findByRole('list', { name }));
  expect(await shifts.findByRole('link', { name: /Sidewalk Stone/ })).toBeVisible();
});

test('reloading the list refreshes what it has, and asks for the rest once', async () => {
  const { demo, visit, networkIdle } = await startApp({ as: 'planner', at: AT });
  await screen.findAllByRole('list', { name: /^Shifts of/ });
  await networkIdle();

  const asked = demo.requests.length;
  await visit(`${AT}?withMissingTimeCardApprovals=true`);
  await networkIdle();
  // Leaves out the requests for shortfalls, which the rows send after a pause.
  const days = demo.requests
    .slice(asked)
    .filter(
      ({ address }) =>
        address.startsWith('/v1/trucker-shift-sets?') && !address.includes('shortfall_calculation_details'),
    );
  // The last request is for the days of the night before.
  expect(days.map(({ address }) => /filter\[(not_id|id)\]/.exec(address)?.[1])).toEqual([
    'not_id',
    'id',
    'id',
  ]);
});

test('a trucker that a colleague has renamed shows its new name on the next visit', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/truckers/1/driver-days' });
  await screen.findAllByRole('list', { name: /^Shifts of/ });

  demo.db.get('truckers', 1).set({ 'company-name': 'Elm Haulage' });
  await visit('/about');
  await visit('/browse/branches/1/truckers/1/driver-days');
  await waitFor(() => expect(screen.getByRole('main')).toHaveTextContent('Elm Haulage'));
});

test('a shortfall that was allocated since the last visit is no longer marked', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, visit, networkIdle } = await startApp({ as: 'planner' });
  const { db } = demo;
  const guarantee = db.where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0];
  const card = db
    .all('time-cards')
    .find((each) => each.one('trucker')?.id === '2' && each.many('invoices').length === 0);
  const day = card?.one('tender-job-schedule-shift.trucker-shift-set');
  const list = '/browse/branches/1/truckers/2/driver-days';

  async function markedDays() {
    await visit(`${list}?startOn=${day?.text('start-on')}`);
    await screen.findAllByRole('list', { name: /^Shifts of/ });
    // The rows ask for their shortfalls after a pause.
    await act(() => vi.advanceTimersByTimeAsync(2000));
    await networkIdle();
    return screen.queryAllByText('Shortfall to allocate').length;
  }

  guarantee?.set({ 'constrained-amount': 5000 });
  expect(await markedDays()).toBeGreaterThan(0);

  // The user opens a day, and allocates its shortfall there.
  await visit(`${list}/${day?.id}`);
  await screen.findByRole('button', { name: 'Attach Shift' });
  guarantee?.set({ 'constrained-amount': 0 });
  expect(await markedDays()).toBe(0);
});

test("a trucker's list keeps to its own drivers, whatever truckers the address names", async () => {
  const { demo, networkIdle } = await startApp({
    as: 'planner',
    at: `/browse/branches/1/truckers/1/driver-days?truckers=2`,
  });
  await screen.findAllByRole('list', { name: /^Shifts of/ });
  await networkIdle();

  const truckers = demo.requests.flatMap(
    ({ address }) => /^\/v1\/trucker-shift-sets\?.*filter\[trucker\]=([^&]*)/.exec(address)?.[1] ?? [],
  );
  expect(new Set(truckers)).toEqual(new Set(['1']));
  expect(screen.queryByRole('combobox', { name: 'Truckers' })).toBeNull();
});

test('each parking site of the trips is listed once', () => {
  const site = (id: string, type: string) => ({ id, isA: (name: string) => name === type });
  const [yard, job] = [site('1', 'parking-site'), site('1', 'job-site')];
  const trips = [
    { origin: yard, destination: job },
    { origin: job, destination: yard },
    { origin: job, destination: job },
  ] as unknown as Parameters<typeof parkingSitesOf>[0];

  expect(parkingSitesOf(trips)).toEqual([yard]);
});
