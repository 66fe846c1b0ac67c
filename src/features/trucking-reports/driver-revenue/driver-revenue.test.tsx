import type { DemoServer } from '@demo/server/demo-server';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { readTable } from '@ui/tables/read-table';
import { expect, test } from 'vitest';
import { pendingShortfallOf } from './revenue-amounts';
import { REVENUE_PERIOD } from './revenue-periods';

const TRUCKER = '/browse/branches/1/truckers/1/monitor';

const figure = (label: string) => screen.getByText(label, { selector: 'dt' }).nextSibling?.textContent;

test('the periods on offer', () => {
  expect(REVENUE_PERIOD.presets('2024-03-06').map((preset) => Object.values(preset))).toEqual([
    ['February', '2024-02-01', '2024-02-29'],
    ['Previous Week (02/25 - 03/02', '2024-02-25', '2024-03-02'],
    ['Past 7 Days', '2024-02-29', '2024-03-05'],
    ['Past 3 Months', '2024-01-01', '2024-03-05'],
    ['Past 6 Months', '2023-10-01', '2024-03-05'],
    ['Past 365 Days', '2023-03-06', '2024-03-05'],
    ['This Year', '2024-01-01', '2024-03-05'],
    ['Last Year (2023)', '2023-01-01', '2023-12-31'],
  ]);
});

/** Returns the time cards of the first trucker for last week. */
function lastWeeksCards(db: DemoServer['db']) {
  const { startOn, endOn } = REVENUE_PERIOD.default(db.calendar.today);

  return db.all('time-cards').filter((card) => {
    const day = db.calendar.dayOf(card.text('start-at'));

    return card.one('trucker')?.id === '1' && startOn <= day && day <= endOn;
  });
}

test('by driver and by vehicle the revenue is that of the cards, with their shortfall apart', async () => {
  const { demo, visit } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ db }) {
      db.add('service-type-unit-of-measure-quantities', {
        quantifies: lastWeeksCards(db)[0],
        'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
          name: 'Shortfall Broker Amount',
        })[0],
        'amount-broker': 150,
      });
    },
  });
  const cards = lastWeeksCards(demo.db);
  const total = sumBy(cards, (card) => card.number('broker-amount'));

  for (const page of ['driver-revenue-report', 'vehicle-revenue-report']) {
    await visit(`${TRUCKER}/${page}`);
    await waitFor(() => expect(figure('Shortfall')).toBe('$150.00'));
    expect(figure('Time Cards')).toBe(String(cards.length));
    expect(figure('Amount')).toBe(formatCurrency(total - 150));
    expect(figure('Total')).toBe(formatCurrency(total));
  }

  for (const shift of demo.db.all('tender-job-schedule-shifts')) shift.set({ trailer: null });
  await visit('/browse');
  await visit(`${TRUCKER}/vehicle-revenue-report`);
  await screen.findByText('These shifts have no trailer');
});

test('by vehicle, the approved cards that were entered in the period can be chosen, also of one trailer', async () => {
  const { demo, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { calendar } = demo.db;
  const [startOn, endOn] = [calendar.day(-7), calendar.today];
  const entered = demo.db
    .where('time-cards', { status: 'approved', trucker: 1 })
    .filter((card) => calendar.dayOf(card.text('created-at')) >= startOn);
  const trailer = entered[0]?.one('trailer');
  const address = `${TRUCKER}/vehicle-revenue-report?by-approval-date=true&startDate=${startOn}&endDate=${endOn}`;

  await visit(address);
  await waitFor(() => expect(figure('Time Cards')).toBe(String(entered.length)));

  await visit(`${address}&trailerId=${trailer?.id}`);
  const ofTrailer = entered.filter((card) => card.one('trailer') === trailer);
  await waitFor(() => expect(figure('Time Cards')).toBe(String(ofTrailer.length)));
});

test('a cleared filter shows every card with its lines, without another request', async () => {
  const { demo, user, networkIdle } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
  });
  const table = await screen.findByRole('table', { name: 'Driver Days' });
  await networkIdle();
  const rows = within(table).getAllByText('Hour').length;
  const reportRequests = () =>
    demo.requests.filter(({ address }) => /trucker-shift-sets|quantities/.test(address));
  const askedCount = reportRequests().length;

  await pickOption(user, 'Shown: driver', 'Dale Kowalczyk');
  await waitFor(() => expect(within(table).getAllByText('Hour').length).toBeLessThan(rows));
  await user.click(screen.getByRole('option', { name: 'Dale Kowalczyk' }));

  await waitFor(() => expect(within(table).getAllByText('Hour')).toHaveLength(rows));
  expect(reportRequests()).toHaveLength(askedCount);
});

test('other dates are not narrowed to a day of those before them', async () => {
  const { demo, user, visit } = await startApp({ as: 'trucker', at: `${TRUCKER}/driver-revenue-report` });
  await user.click(await screen.findByRole('combobox', { name: 'Shown: date' }));
  await user.click((await screen.findAllByRole('option'))[0] ?? document.body);
  await user.keyboard('{Escape}');

  const { calendar } = demo.db;
  await visit(`${TRUCKER}/driver-revenue-report?startDate=${calendar.day(-2)}&endDate=${calendar.day(-1)}`);
  await waitFor(() => expect(figure('Total')).toMatch(/[1-9]/));
});

test("another driver's days are not narrowed to the driver before", async () => {
  const { demo, user, visit } = await startApp({ as: 'trucker', at: `${TRUCKER}/driver-revenue-report` });
  const colleague = lastWeeksCards(demo.db)
    .map((card) => card.one('driver'))
    .find((driver) => driver?.id !== '5');
  await pickOption(user, 'Shown: driver', 'Dale Kowalczyk');
  await user.keyboard('{Escape}');

  await visit(`${TRUCKER}/driver-revenue-report?driverId=${colleague?.id}`);
  await waitFor(() => expect(figure('Total')).toMatch(/[1-9]/));
});

test('driver days stand by day, the newest first, and then by driver, until another order is chosen', async () => {
  const { user, networkIdle } = await startApp({ as: 'trucker', at: `${TRUCKER}/driver-revenue-report` });
  const table = await screen.findByRole('table', { name: 'Driver Days' });
  await networkIdle();

  const shown = () =>
    within(table)
      .getAllByRole('row')
      .flatMap((row) => {
        const [, date = '', driver = ''] = within(row)
          .queryAllByRole('cell')
          .map(({ textContent }) => textContent);
        return /\d/.test(date) ? [{ date: Date.parse(`${date}, 2026`), driver }] : [];
      });
  const days = shown();
  expect(new Set(days.map(({ driver }) => driver)).size).toBeGreaterThan(1);
  expect(days).toEqual(sortByDescending(sortBy(days, 'driver'), 'date'));

  await user.click(within(table).getByRole('button', { name: 'Driver' }));
  expect(shown()).toEqual(sortBy(days, 'driver'));
});

test('a row shows its lines while further days, and the lines of other rows, are still awaited', async () => {
  await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ faults }) {
      faults.hold({ path: /trucker-shift-sets.*driver-id/, after: 1 });
      faults.hold({ path: '/v1/service-type-unit-of-measure-quantities', after: 1 });
    },
  });
  const table = await screen.findByRole('table', { name: 'Driver Days' });

  await within(table).findAllByText('Hour');
  const [, firstRow] = within(table).getAllByRole('row');
  expect(firstRow?.textContent).toContain('Hour');
  expect(within(table).getAllByRole('row').at(-1)).toHaveTextContent(/^So far/);
  expect(figure('Total so far')).toMatch(/[1-9]/);
});

test('drivers of one name have a total each', async () => {
  const { user, networkIdle } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ db }) {
      for (const person of db.all('users')) person.set({ name: 'Ann Lee' });
    },
  });
  const table = await screen.findByRole('table', { name: 'Driver Days' });
  await networkIdle();
  await user.click(screen.getByRole('switch', { name: 'Group by Driver' }));

  expect(within(table).getAllByRole('row', { name: /^Ann Lee/ }).length).toBeGreaterThan(1);
});

test("a branch's drivers load only when the user opens their list, and are sorted by name", async () => {
  const { demo, user, router, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/driver-revenue-report',
  });
  await networkIdle();
  expect(JSON.stringify(demo.requests)).not.toContain('having-trucker-membership-with');

  await user.click(screen.getByRole('combobox', { name: 'Driver' }));
  const names = (await screen.findAllByRole('option')).map((option) => option.textContent);
  expect(names).toEqual(names.toSorted());
  await user.keyboard('Dale');
  await user.click(await screen.findByRole('option', { name: 'Dale Kowalczyk' }));
  await waitFor(() => expect(router.current?.query).toEqual({ driverId: '5' }));
});

test("another trucker's drivers are all shown, whichever was chosen before", async () => {
  const { demo, user, router } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/driver-revenue-report?truckerId=1&driverId=5',
  });

  await pickOption(user, 'Trucker', demo.db.get('truckers', 2).text('company-name'));

  await waitFor(() => expect(router.current?.query).toEqual({ truckerId: '2' }));
});

test('the days of a driver who has left since are still among what is to be paid', async () => {
  const { demo, networkIdle } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ db }) {
      const driver = lastWeeksCards(db)[0]?.one('driver');
      for (const membership of db.where('trucker-memberships', { user: driver })) membership.remove();
    },
  });
  await networkIdle();

  const total = sumBy(lastWeeksCards(demo.db), (card) => card.number('broker-amount'));
  expect(figure('Total')).toBe(formatCurrency(total));
});

test('a shift without an amount was cancelled, lacks its time card, or has one that is not invoiced yet', async () => {
  const { user } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ db }) {
      const [cancelled, missing, open] = lastWeeksCards(db);
      cancelled?.one('tender-job-schedule-shift')?.set({ 'cancelled-at': db.calendar.now });
      for (const card of [cancelled, missing]) card?.remove();
      open?.set({ invoices: [] });
    },
  });
  const table = await screen.findByRole('table', { name: 'Driver Days' });

  expect(within(table).getAllByRole('cell', { name: 'Cancelled' })).toHaveLength(1);
  expect(within(table).getAllByRole('cell', { name: 'No card' })).toHaveLength(1);

  await user.click(screen.getByRole('switch', { name: 'Invoiced Only' }));
  expect(within(table).getAllByRole('cell', { name: 'Not invoiced' })).toHaveLength(1);
  expect(within(table).getAllByRole('cell', { name: 'No card' })).toHaveLength(1);
});

test('all days are there to be paid, although the server refuses what they fell short of', async () => {
  const { demo } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare: ({ faults }) => faults.add({ path: /shortfall_calculation_details/, status: 422 }),
  });

  const total = sumBy(lastWeeksCards(demo.db), (card) => card.number('broker-amount'));
  await waitFor(() => expect(figure('Total so far')).toBe(formatCurrency(total)));
});

test("a card's latest change counts, in whatever order they come", async () => {
  const { store, demo } = await startServices({ as: 'trucker' });
  const card = demo.db.all('time-cards').find((each) => each.many('time-card-status-changes').length > 1);
  const times = card?.many('time-card-status-changes').map((change) => Date.parse(change.text('changed-at')));

  const loaded = await store.find('driver-revenue-report.time-card', card?.id ?? '', {
    include: 'time-card-status-changes',
  });

  expect(loaded.lastStatusChange?.getTime()).toBe(Math.max(...(times ?? [])));
});

test('a driver who may see rates sees their own revenue alone', async () => {
  const { demo, networkIdle, visit } = await startApp({
    as: 'driver',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ db }) {
      for (const membership of db.where('trucker-memberships', { user: 5 }))
        membership.set({ 'can-see-rates-as-driver': true });
    },
  });
  const table = await screen.findByRole('table', { name: 'Driver Days' });
  await networkIdle();

  expect(within(table).getAllByText('Dale Kowalczyk').length).toBeGreaterThan(1);
  expect(within(table).queryByText('Elena Ferrell')).toBeNull();
  expect(JSON.stringify(demo.requests)).not.toContain('having-trucker-membership-with');

  const own = lastWeeksCards(demo.db).filter((each) => each.one('driver')?.id === '5');
  const colleague = lastWeeksCards(demo.db)
    .find((each) => each.one('driver')?.id !== '5')
    ?.one('driver');
  await visit(`${TRUCKER}/vehicle-revenue-report`);
  await waitFor(() => expect(figure('Time Cards')).toBe(String(own.length)));
  expect(screen.queryByText('Elena Ferrell')).toBeNull();

  await visit(`${TRUCKER}/driver-revenue-report?driverId=4`);
  await networkIdle();
  expect(JSON.stringify(demo.requests)).not.toContain('driver-id]=4');

  // The driver now manages a colleague. The client requests the cards of each of the two separately, because the server may
  // accept only one driver in a filter.
  const others = lastWeeksCards(demo.db).filter((each) => each.one('driver') === colleague);
  const membershipOf = (user: unknown) =>
    demo.db.where('trucker-memberships', { user, organization: 'Trucker|1' })[0];
  demo.db.add('driver-managers', {
    trucker: 1,
    'manager-membership': membershipOf(5),
    'managed-membership': membershipOf(colleague),
  });
  await visit(`${TRUCKER}/vehicle-revenue-report`);
  await waitFor(() => expect(figure('Time Cards')).toBe(String(own.length + others.length)));
  expect(JSON.stringify(demo.requests)).not.toMatch(/seller-operations-contact\]=\d+,/);
});

test('what a day still lacks shows as soon as it is known, and is no figure in the export', async () => {
  const { networkIdle } = await startApp({
    as: 'trucker',
    at: `${TRUCKER}/driver-revenue-report`,
    prepare({ db }) {
      for (const invoice of lastWeeksCards(db).flatMap((card) => card.many('invoices'))) invoice.remove();
      for (const minimum of db.all('shift-set-time-card-constraints'))
        minimum.set({ 'constrained-amount': 5000 });
    },
  });
  const table = await screen.findByRole<HTMLTableElement>('table', { name: 'Driver Days' });
  await networkIdle();
  expect(within(table).getAllByText(/not yet allocated/)).not.toHaveLength(0);

  const [header = [], ...rows] = readTable(table);
  expect(header[0]).toBe('Date');
  const shortfalls = rows.map((row) => row[header.indexOf('Shortfall')]);
  const figures = shortfalls.filter((value) => typeof value === 'number');
  expect(sumBy(figures.slice(0, -1), (value) => value)).toBeCloseTo(figures.at(-1) ?? -1);
  expect(shortfalls).toContainEqual(expect.stringMatching(/^\$[\d.,]+ not yet allocated$/));
});

test('a shortfall is pending while it is not on a card, and only for the shifts that it covers', () => {
  const group = {
    is_on_shortfall_tender: true,
    is_tender_amount_constrained: true,
    is_shortfall_allocatable: true,
    shortfall_amount: '80.5',
    constrained_driver_day_tender_job_schedule_shift_ids: [7],
  };
  const pending = (shiftId: string, changes = {}) =>
    pendingShortfallOf([{ id: shiftId }], [{ ...group, ...changes }]);

  expect(pending('7')).toBe(80.5);
  expect(pending('8')).toBe(0);
  expect(pending('7', { is_shortfall_allocated: true })).toBe(0);
  expect(pending('7', { is_on_shortfall_tender: false })).toBe(0);
});
