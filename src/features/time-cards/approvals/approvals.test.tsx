import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row, Values } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { changeTimeCardStatus } from '@features/time-cards/card-actions/change-time-card-status';
import { addDays } from '@lib/dates/day';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { invoiceChunks } from './invoice-chunks';
import { matchesStatuses, statusFilterOf } from './status-selection';

test.each([
  [[], 'editing', false, true],
  [['approved'], 'approved', true, false],
  [['approved', 'invoiced'], 'submitted', true, true],
  [['invoiced'], 'approved', false, false],
  [['submitted', 'not-invoiced'], 'submitted', false, true],
  [['submitted', 'not-invoiced'], 'editing', false, false],
])(
  'with %j selected, a card that is %s (invoiced: %s) is listed: %s',
  (selected, status, isInvoiced, isListed) => {
    expect(matchesStatuses({ status, isInvoiced }, selected)).toBe(isListed);
  },
);

test("a card of which only one side's invoice was voided is listed among those that are not invoiced", () => {
  const card = { status: 'approved', isInvoiced: true, isToBeBilled: true };

  for (const selected of [['not-invoiced'], ['approved', 'not-invoiced']])
    expect(matchesStatuses(card, selected)).toBe(true);
  expect(statusFilterOf(['approved', 'not-invoiced'])).toEqual({ status: 'approved' });
});

test('the server is never asked for an invoice state', () => {
  expect(statusFilterOf(['invoiced'])).toEqual({});
  expect(statusFilterOf(['approved'])).toEqual({
    status: 'approved',
    not_broker_invoiced: true,
    not_trucker_invoiced: true,
  });
});

test('generations take ten cards at most, grouped as the trucker, else the branch, wants', () => {
  const cards = Array.from({ length: 23 }, (_, index) => ({
    id: `${index}`,
    jobNumber: index < 15 ? 'A' : 'B',
    startOn: '2030-05-14',
  }));
  const byJob = { groupDailyInvoiceByJobNumber: true };
  const sizes = (trucker: object) => invoiceChunks(cards, trucker, byJob).map(({ length }) => length);

  expect(sizes({})).toEqual([10, 5, 8]);
  expect(sizes({ invoicesGroupedByTimeCardStartDate: true })).toEqual([10, 10, 3]);
});

test('an implied start falls back to the attribute only when meta lacks its key', async () => {
  const { store } = await startServices();
  const shift = (id: string, meta: Record<string, unknown>) => {
    const attributes = { 'implied-time-card-start-at': '2030-05-14T12:00:00.000Z' };
    const type = 'time-card.approvals.tender-job-schedule-shift';

    store.push({ data: { type: 'tender-job-schedule-shifts', id, attributes, meta } }, type);

    return store.peek(type, id);
  };

  expect(shift('1', { other: 1 })?.impliedEndAt).toEqual(new Date('2030-05-14T20:00:00.000Z'));
  expect(shift('2', { shift_implied_time_card_start_at: null })?.impliedEndAt).toBeNull();
});

async function openCards(status: string, values: readonly Values[] = []) {
  const started = await startApp({ as: 'planner', at: '/browse' });
  const { db } = started.demo;
  const today = db.calendar.dayOf(db.calendar.now);
  const cards = db
    .all('time-cards')
    .filter((card) => card.one('broker')?.id === '1' && card.many('invoices').length === 0)
    .slice(-3);

  for (const [index, card] of cards.entries()) card.set({ status, ...values[index] });
  await started.visit(
    `/browse/branches/1/time-cards?startOn=${addDays(today, -9)}&endOn=${today}&status=${status}&time-card-status=true`,
  );
  for (const { id } of cards)
    await started.user.click(await screen.findByRole('checkbox', { name: `Select time card ${id}` }));

  return { ...started, cards };
}

test('a card that is submitted ten days after its shift is one click away, but not from a list of another trucker', async () => {
  const { user, demo, visit, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-cards?time-card-status=true',
    prepare({ db }) {
      const start = `${db.calendar.day(-10)}T13:00:00.000Z`;
      for (const card of db.where('time-cards', { status: 'submitted' })) card.set({ status: 'approved' });
      db.where('time-cards', { broker: 1 })
        .at(-1)
        ?.set({ status: 'submitted', 'start-at': start, 'end-at': start.replace('T13', 'T21') });
    },
  });

  await screen.findByText('1 earlier time card waits, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  const [late] = demo.db.where('time-cards', { status: 'submitted' });
  await screen.findByRole('checkbox', { name: `Select time card ${late?.id}` });

  await visit('/browse/branches/1/time-cards?trucker=0');
  await screen.findByText('No time cards today');
  await networkIdle();
  expect(screen.queryByText(/earlier time card/)).toBeNull();
});

test('what the chosen cards lack is named beside the button, and the ticks outlast a look at it', async () => {
  const { user, demo, router, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const { calendar } = db;
  await visit(
    `/browse/branches/1/time-cards?startOn=${calendar.day(-5)}&endOn=${calendar.today}&status=submitted`,
  );
  demo.faults.add({ path: '/v1/trucker-shift-sets', status: 403, times: 1 });
  await user.click(await screen.findByRole('button', { name: /^Select All/ }));

  // The first load of the driver days has failed. Ticking another card loads them again.
  await screen.findByRole('button', { name: '1 missing rate' });
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes('trucker-shift-sets'))).toBe(true),
  );
  const [box] = screen.getAllByRole('checkbox', { name: /^Select time card/ });
  if (box) await user.dblClick(box);

  // Five days ago a driver worked 12 hours. Two cards overlap by a quarter of an hour, and neither has the overtime.
  const gaps = await screen.findByRole('button', {
    name: /^1 missing rate · \d+ missed minimums · 1 overtime mismatch · 1 overlap$/,
  });
  const selected = screen.getByText(/^\d+ selected/).textContent;
  await user.click(gaps);
  const overlaps = await screen.findByRole('group', { name: 'Cards of the same time' });
  await user.click(within(overlaps).getByRole('menuitem'));
  await screen.findByRole('button', { name: 'Add Overtime' });

  router.back();
  await screen.findByText(selected);

  // Opened anew, the page has nothing ticked.
  await visit('/browse');
  await visit(`/browse/branches/1/time-cards?startOn=${calendar.day(-5)}&endOn=${calendar.today}`);
  await screen.findByRole('button', { name: /^Select All/ });
  expect(screen.queryByText(/^\d+ selected/)).toBeNull();
});

test('a shortfall that was allocated for fewer hours is named before its card is billed', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-cards?status=approved&startOn=2026-05-20&endOn=2026-05-20',
    prepare({ db }) {
      const [unit] = db.where('service-type-unit-of-measures', { name: 'Shortfall Broker Amount' });
      const [constrained] = db.where('rate-agreements', { seller: 'Trucker|2' });
      const guarantee = { constrained, status: 'active', 'constraint-type': 'minimum' };
      db.where('shift-set-time-card-constraints', { constrained }).forEach((row) => row.remove());
      db.add('shift-set-time-card-constraints', { ...guarantee, 'constrained-amount': 1100 });

      // Both days earn $900. One lacks the $200 that its card holds. The other's card still holds $300.
      for (const allocated of [200, 300]) {
        const day = db.add('trucker-shift-sets', {});
        const { shift } = addWorkingShift(db, '2026-05-20T12:00:00Z', { 'trucker-shift-set': day });
        shift.one('tender')?.set({ seller: 'Trucker|2' });
        const card = db.add('time-cards', {
          'tender-job-schedule-shift': shift,
          status: 'approved',
          'start-at': '2026-05-20T12:00:00Z',
          'end-at': '2026-05-20T20:00:00Z',
        });
        const line = { quantifies: card, quantity: 1 };
        db.add('service-type-unit-of-measure-quantities', { ...line, 'amount-broker': 900 });
        const shortfall = { quantity: allocated, 'service-type-unit-of-measure': unit };
        db.add('driver-day-shortfall-allocations', { ...shortfall, 'time-cards': [card] });
        db.add('service-type-unit-of-measure-quantities', {
          ...line,
          ...shortfall,
          'amount-broker': allocated,
        });
      }
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Select All 2' }));
  await screen.findByRole('button', { name: /1 outdated shortfall/ });
});

test.each([
  ['of two truckers', '2026-05-20T12:00:00Z', 'Trucker|2'],
  ['before and after midnight', '2026-05-21T06:00:00Z', 'Trucker|1'],
])(
  'the same hours of a driver on cards %s are named before both are paid',
  async (_, secondStart, seller) => {
    const { user } = await startApp({
      as: 'planner',
      at: '/browse/branches/1/time-cards?status=submitted&startOn=2026-05-20&endOn=2026-05-21',
      prepare({ db }) {
        const firstStart = db.calendar.minutesAfter(-5 * 60, secondStart);
        for (const [startAt, trucker] of [
          [firstStart, 'Trucker|1'],
          [secondStart, seller],
        ] as const) {
          const day = db.add('trucker-shift-sets', { 'start-on': db.calendar.dayOf(startAt) });
          const { shift } = addWorkingShift(db, startAt, { 'trucker-shift-set': day });
          shift.one('tender')?.set({ seller: trucker });
          db.add('time-cards', {
            'tender-job-schedule-shift': shift,
            status: 'submitted',
            'start-at': startAt,
            'end-at': db.calendar.minutesAfter(8 * 60, startAt),
          });
        }
      },
    });

    await user.click(await screen.findByRole('button', { name: 'Select All 2' }));
    await screen.findByRole('button', { name: /2 overlaps/ });
  },
);

test('night shifts are billed by the day at their job, although the office still has the day before', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-cards?status=approved&startOn=2026-05-19&endOn=2026-05-20',
    prepare({ db }) {
      db.get('truckers', 1).set({ 'invoices-grouped-by-time-card-start-date': true });
      for (const startAt of ['2026-05-20T03:30:00Z', '2026-05-20T04:30:00Z']) {
        const { plan, shift } = addWorkingShift(db, startAt);
        plan.set({ 'time-zone-id': 'America/New_York' });
        db.add('time-cards', {
          'tender-job-schedule-shift': shift,
          status: 'approved',
          'start-at': startAt,
          'end-at': '2026-05-20T12:00:00Z',
        });
      }
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Select All 2' }));
  await user.click(screen.getByRole('button', { name: /Generate Invoices/ }));
  const generations = () =>
    demo.requests.filter(
      ({ method, address }) => method === 'POST' && address.startsWith('/v1/invoice-generations'),
    );
  await waitFor(() => expect(generations()).toHaveLength(2));
});

test('a refused approval stays ticked with its reason, and the others leave the dashboard', async () => {
  const { user, demo, cards } = await openCards('submitted');
  const toApprove = () =>
    Number(/\d+/.exec(screen.getByRole('tab', { name: /To Approve/ }).textContent)?.[0] ?? 0);
  const before = toApprove();

  demo.faults.add({
    method: 'POST',
    path: '/v1/time-card-approvals',
    status: 422,
    detail: 'Needs a trailer',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Approve 3' }));
  await user.dblClick(await screen.findByRole('button', { name: 'Approve 3 Time Cards' }));

  await screen.findByRole('button', { name: 'Approve 1' });
  expect(screen.getByText(/Needs a trailer/)).toBeDefined();
  expect(cards.filter((card) => card.text('status') === 'approved')).toHaveLength(2);
  expect(demo.requests.filter(({ address }) => address.startsWith('/v1/time-card-approvals'))).toHaveLength(
    3,
  );

  await waitFor(() => expect(toApprove()).toBe(before - 2));
});

test('a card can be checked in the list: what it costs, and where the truck went', async () => {
  const { user, cards } = await openCards('submitted');

  await user.click(screen.getByRole('button', { name: `Details of time card ${cards[0]?.id}` }));
  await screen.findByRole('table', { name: /Billed to the customer/ });
  await user.click(await screen.findByRole('button', { name: 'Driver Movement' }));
  await screen.findByText('No positions have been recorded');
  expect(screen.queryByText('All Transactions for Shift')).toBeNull();
});

test('a card by the ton can be checked against the tickets in the list', async () => {
  const { user, demo, cards } = await openCards('submitted');
  const [ton] = demo.db.where('service-type-unit-of-measures', { name: 'Transportation Ton' });
  cards[0]?.one('service-type-unit-of-measure-quantities')?.set({ 'service-type-unit-of-measure': ton });

  await user.click(screen.getByRole('button', { name: `Details of time card ${cards[0]?.id}` }));
  await screen.findByText('All Transactions for Shift');
});

test('of many cards, those whose hours have not been worked are left as they are', async () => {
  const { user, cards } = await openCards('submitted', [
    { 'start-at': '2026-06-10T13:00:00Z', 'end-at': '2026-06-10T22:00:00Z' },
    { 'down-minutes': 3000 },
  ]);

  await user.click(screen.getByRole('button', { name: 'Approve 3' }));
  await user.click(await screen.findByRole('button', { name: 'Approve 3 Time Cards' }));

  await screen.findByText('2 time cards not approved. The list says why.');
  expect(screen.getByText(/End At cannot be in the future/)).toBeDefined();
  expect(screen.getByText(/Down minutes: This is longer/)).toBeDefined();
  expect(cards.map((card) => card.text('status'))).toEqual(['submitted', 'submitted', 'approved']);
});

test('of many cards, one whose quantities were lost on a weak network is not submitted without them', async () => {
  const { user, cards } = await openCards('editing');
  for (const line of cards[0]?.many('service-type-unit-of-measure-quantities') ?? []) line.remove();

  await user.click(screen.getByRole('button', { name: 'Submit 3' }));
  await user.click(await screen.findByRole('button', { name: 'Submit 3 Time Cards' }));

  await screen.findByText('1 time card not submitted. The list says why.');
  expect(screen.getByText(/hours and quantities of this time card were not saved/)).toBeDefined();
  expect(cards.map((card) => card.text('status'))).toEqual(['editing', 'submitted', 'submitted']);
});

test('approving some of the first page makes the next one skip no card, and a hidden card is left alone', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const cards = db.all('time-cards').filter((card) => card.one('broker')?.id === '1');
  for (const card of cards) card.set({ status: 'approved' });
  const submitted = cards.slice(0, 55);
  for (const [index, card] of submitted.entries())
    card.set({
      status: 'submitted',
      'start-at': db.calendar.minutesAfter(index - 300),
      'end-at': db.calendar.minutesAfter(index - 60),
    });
  const [first, last] = [submitted[0], submitted.at(-1)] as [Row, Row];
  const tick = async ({ id }: Row) =>
    user.click(await screen.findByRole('checkbox', { name: `Select time card ${id}` }));

  await visit('/browse/branches/1/time-cards?status=submitted');
  await tick(first);
  await user.click(screen.getByRole('button', { name: 'Approve 1' }));
  const driver = first.one('tender-job-schedule-shift.seller-operations-contact');
  expect(await screen.findByRole('dialog')).toHaveTextContent(driver?.text('name') ?? '-');
  await user.click(await screen.findByRole('button', { name: 'Approve 1 Time Card' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  // If a page fails to load, no card is ticked. Otherwise the user would take a part for all.
  demo.faults.add({ path: /time-cards\?.*page\[offset\]=49/, status: 422, detail: 'Not now', times: 1 });
  await user.click(await screen.findByRole('button', { name: /^Select All/ }));
  await screen.findByText(/Not now/);
  expect(screen.queryByText(/\d selected/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Select All' }));
  await screen.findByText('54 selected');

  // The card lies on the second page, so a search has to load that too.
  await visit('/browse');
  await visit(
    `/browse/branches/1/time-cards?status=submitted&timeCardSearchQuery=${last.text('ticket-number')}`,
  );
  await tick(last);
  await screen.findByText('1 selected');
  await user.type(screen.getByRole('searchbox', { name: 'Search time cards' }), ' and no other');
  await waitFor(() => expect(screen.queryByText('1 selected')).toBeNull());

  // Its kind of work can be chosen, too, although no card of the first page has it.
  const standby = db.add('service-types', { name: 'Standby', abbreviation: 'standby' });
  last.many('service-type-unit-of-measure-quantities')[0]?.set({
    'service-type-unit-of-measure': db.add('service-type-unit-of-measures', {
      'service-type': standby,
      'unit-of-measure': 1,
    }),
  });
  await visit('/browse');
  await visit('/browse/branches/1/time-cards?status=submitted');
  await user.click(await screen.findByRole('combobox', { name: 'Quantity' }));
  await screen.findByRole('option', { name: /^Standby/ });
});

test('a card that a colleague has rejected or billed meanwhile is neither approved nor billed again', async () => {
  const { user, demo, cards } = await openCards('approved');
  const [billed, rejected, open] = cards;
  billed?.set({ invoices: [demo.db.all('invoices')[0]] });
  rejected?.set({ status: 'rejected' });

  await user.click(screen.getByRole('button', { name: /Generate Invoices/ }));

  await screen.findByText('2 of 3 time cards left out: 1 now invoiced, 1 now rejected.');
  await screen.findByRole('list', { name: 'Invoice generations' });
  expect(demo.db.all('invoice-generations').at(-1)?.get('time-card-ids')).toEqual([open?.id]);
});

test('cards that a colleague approves in the same moment count as approved, and one that they reject shows it', async () => {
  const { user, demo, cards } = await openCards('submitted');
  const release = demo.faults.hold({ method: 'POST', path: '/v1/time-card-approvals' });

  await user.click(screen.getByRole('button', { name: 'Approve 3' }));
  await user.click(await screen.findByRole('button', { name: 'Approve 3 Time Cards' }));
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.startsWith('/v1/time-card-approvals'))).toBe(true),
  );
  for (const [index, card] of cards.entries()) card.set({ status: index > 0 ? 'approved' : 'rejected' });
  release();

  await screen.findByText('2 time cards approved.');
  await screen.findByText('1 time card not approved. The list says why.');
  await waitFor(() => {
    for (const { id } of cards)
      expect(screen.queryByRole('checkbox', { name: `Select time card ${id}` })).toBeNull();
  });
});

test('a card that was lengthened since the list was loaded is not approved with the others', async () => {
  const { user, cards } = await openCards('submitted');
  cards[0]?.set({ 'end-at': cards[0].db.calendar.minutesAfter(0) });

  await user.click(screen.getByRole('button', { name: 'Approve 3' }));
  await user.click(await screen.findByRole('button', { name: 'Approve 3 Time Cards' }));

  await screen.findByText('1 of 3 time cards left out: now changed.');
  await waitFor(() =>
    expect(cards.map((card) => card.text('status'))).toEqual(['submitted', 'approved', 'approved']),
  );
});

test.each([
  ['joins the approved cards on an open list once none of them is ticked', 'approved', 1],
  ['does not join those that the user is reading to approve them', 'submitted', 0],
])('a card that comes in %s', async (_, status, joins) => {
  const { app, networkIdle, user, cards } = await openCards(status);
  const [first] = cards as [Row];
  const comeBack = () => act(() => void (app.use(IdleDetector).returnCount += 1));
  const [late] = first.db.all('time-cards').filter((card) => card.text('status') === 'editing');
  late?.set({ status, broker: 1, 'start-at': first.get('start-at') });
  const lateBox = { name: `Select time card ${late?.id}` };

  comeBack();
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.queryByRole('checkbox', lateBox)).toBeNull();

  for (const { id } of cards)
    await user.click(screen.getByRole('checkbox', { name: `Select time card ${id}` }));
  comeBack();
  await new Promise((resolve) => setTimeout(resolve, 500));
  await networkIdle();
  expect(screen.queryAllByRole('checkbox', lateBox)).toHaveLength(joins);
});

test('a card that could not be marked as invoiceable keeps its tick, and the others are billed', async () => {
  const { user, demo, cards } = await openCards('approved');
  const [locked, ...others] = cards.map(({ id }) => id);
  const billed = () => demo.db.all('invoice-generations').flatMap((each) => each.get('time-card-ids'));
  const before = billed().length;

  const path = `/v1/time-cards/${locked}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Locked', times: 1 });
  await user.click(screen.getByRole('checkbox', { name: 'Mark as invoiceable first' }));
  await user.click(screen.getByRole('button', { name: 'Generate Invoices for 3' }));
  await within(screen.getByRole('table', { name: 'Time Cards' })).findByText(/Locked/);
  await user.click(await screen.findByRole('button', { name: 'Generate Invoices for 1' }));

  await waitFor(() => expect(billed().slice(before)).toHaveLength(3));
  expect(new Set(billed().slice(before))).toEqual(new Set([locked, ...others]));
  expect(billed().at(-1)).toBe(locked);
});

test('without dates the list asks for today, and past days of the dashboard keep its last day', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-cards?time-card-status=true',
  });
  const today = demo.db.calendar.dayOf(demo.db.calendar.now);
  const wasAsked = (part: string) =>
    waitFor(() => expect(demo.requests.some(({ address }) => address.includes(part))).toBe(true));

  await wasAsked(`filter[start-at-min]=${today}`);
  await screen.findByRole('tablist', { name: 'What is open' });

  // The list of the former days must not show for the new ones.
  const release = demo.faults.hold({ path: 'filter[shift-date-max]' });
  await user.click(screen.getByRole('combobox', { name: /Open shifts of/ }));
  await user.click(await screen.findByRole('button', { name: 'Last 3 Months' }));
  expect(screen.queryByRole('tablist', { name: 'What is open' })).toBeNull();
  release();
  await wasAsked(`filter[shift-starts-before]=${addDays(today, 1)}`);
  await wasAsked(`filter[shift-date-max]=${today}`);
});

test.each([8, 21])(
  'a shift of %i days ago that got no time card is named among what is open, and one click away',
  async (days) => {
    const { user } = await startApp({
      as: 'planner',
      at: '/browse/branches/1/time-cards?time-card-status=true',
      prepare({ db }) {
        const { shift } = addWorkingShift(db, db.calendar.at(-days, '07:00'), {
          'is-expecting-time-card': true,
        });
        shift.one('job-schedule-shift')?.set({ 'is-managed': true });
      },
    });

    const line = await screen.findByText(/earlier shifts? waits?, too\.$/);
    const box = within(line.closest<HTMLElement>('[data-tone]') ?? document.body);
    await user.click(box.getByRole('button', { name: 'Show' }));
    const list = within(await screen.findByRole('list', { name: 'Shifts without a time card' }));
    expect(list.getByText(/Test Strip/)).toBeVisible();
  },
);

test("a card that is still to be submitted names its driver under 'To Submit'", async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-cards?time-card-status=true',
  });
  const [card] = demo.db.where('time-cards', { status: 'rejected' });

  await user.click(await screen.findByRole('tab', { name: /To Submit/ }));
  const list = within(await screen.findByRole('list', { name: 'Time cards to submit' }));
  expect(list.getAllByText(card?.one('driver')?.text('name') ?? '')).not.toHaveLength(0);
});

test("a card approved elsewhere has left 'To Approve', whose tab is still open", async () => {
  const { app, user, visit, router, cards } = await openCards('submitted');
  const id = cards[0]?.id ?? '';
  const isListed = async () => {
    const table = await screen.findByRole('table', { name: 'Time cards to review' });
    return within(table)
      .getAllByRole('link')
      .some((link) => link.getAttribute('href')?.endsWith(`/time-cards/${id}`));
  };

  await user.click(await screen.findByRole('tab', { name: /To Approve/ }));
  expect(await isListed()).toBe(true);
  const listAt = router.current?.address ?? '';

  await visit('/browse');
  const card = await app.use(Store).find('time-card', id);
  await spawn(card, () => changeTimeCardStatus(card, { newStatus: 'approved' }));

  await visit(listAt);
  expect(await isListed()).toBe(false);
});

test('rejected cards are counted apart from those that were never submitted', async () => {
  const { demo } = await openCards('rejected');
  const table = await screen.findByRole('table', { name: 'Open by company' });
  const headers = within(table).getAllByRole('columnheader');
  const column = headers.findIndex(({ textContent }) => textContent === 'Rejected');
  const totals = within(table).getAllByRole('row').at(-1);

  const rejected = demo.db.where('time-cards', { broker: 1, status: 'rejected' });
  expect(totals?.children[column]?.textContent).toBe(String(rejected.length));
});

test('a card that was invoiced meanwhile keeps its approval', async () => {
  const { user, demo, cards } = await openCards('approved');
  const [billed, open] = cards as [Row, Row];
  billed.set({ invoices: [demo.db.all('invoices')[0]] });

  await user.click(screen.getByRole('button', { name: 'Unapprove 3' }));
  await user.click(await screen.findByRole('button', { name: 'Unapprove 3 Time Cards' }));
  await screen.findByText('1 of 3 time cards left out: now invoiced.');
  await waitFor(() => expect(open.text('status')).toBe('submitted'));
  expect(billed.text('status')).toBe('approved');
});

test('invoices are generated although the page is left while the cards are read again', async () => {
  const { user, demo, visit } = await openCards('approved');
  const generations = () => demo.db.all('invoice-generations');
  const countBefore = generations().length;

  const release = demo.faults.hold({ method: 'GET', path: '/v1/time-cards' });
  await user.click(screen.getByRole('button', { name: 'Generate Invoices for 3' }));
  await visit('/browse');
  release();

  await waitFor(() => expect(generations().length).toBeGreaterThan(countBefore));
});

test('a card is billed although it lacks a rate, and the server tells what it does not bill', async () => {
  const { user, demo, cards } = await openCards('approved');
  const lineWithoutRate = (card: Row | undefined, quantity: number) =>
    demo.db.add('service-type-unit-of-measure-quantities', {
      quantifies: card,
      quantity,
      'rate-status-broker': 'missing',
    });
  const [billed, unpriced] = cards;
  lineWithoutRate(billed, 0);
  lineWithoutRate(unpriced, 2);
  // The server refuses the whole run, not just one card.
  unpriced?.set({ trucker: billed?.one('trucker'), 'start-at': billed?.text('start-at') });
  await user.click(screen.getByRole('button', { name: 'Generate Invoices for 3' }));

  await screen.findByText('No trucker rate');
  const runs = within(await screen.findByRole('list', { name: 'Invoice generations' }));
  demo.finishWork();
  await runs.findByText(/has no rate for/);
  await runs.findByRole('link', { name: `#${billed?.one('invoices')?.id}` });
  expect(unpriced?.many('invoices')).toEqual([]);
  runs.getAllByText(new RegExp(billed?.one('trucker')?.text('company-name') ?? 'No trucker'));
});
