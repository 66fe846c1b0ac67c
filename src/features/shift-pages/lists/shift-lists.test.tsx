import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { startFilter } from '@features/hauling/filters/start-filter';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const CUSTOMER = '/browse/branches/1/customers/1/shifts';
const TRUCKER = '/browse/branches/1/truckers/1/shifts';
const NOW = new Date('2024-05-11T12:00:00Z');

test.each([
  [
    '2024-05-10',
    '2024-05-12',
    'all',
    { 'shift-starts-after': '2024-05-09', 'shift-starts-before': '2024-05-13' },
  ],
  ['2024-05-10', '', 'all', { 'start-date': '2024-05-10' }],
  ['', '2024-05-12', 'future', { 'shift-starts-after': NOW.toISOString() }],
  [
    '2024-05-10',
    '2024-05-12',
    'past',
    { 'shift-starts-after': '2024-05-09', 'shift-starts-before': NOW.toISOString() },
  ],
  ['soon', '', 'all', {}],
])('from "%s" to "%s", %s, asks for %o', (startDate, endDate, relativeStartTime, filter) => {
  expect(startFilter({ startDate, endDate, relativeStartTime }, NOW)).toEqual(filter);
});

test.each([
  [
    `${CUSTOMER}?trailer=1&tractor=1&time-card-status=approved`,
    ['filter[trailer_id]=1', 'filter[tractor_id]=1', 'sort=-start-at,-updated-at,id', 'page[limit]=5'],
  ],
  [
    `${TRUCKER}?trailer=1&with-driver=true&driver=5`,
    ['filter[trailer]=1', 'filter[without-seller-operations-contact]=false', 'sort=-start-at,-updated_at,id'],
  ],
  [
    '/browse/users/5/shifts?trailer=1&with-time-card=true',
    ['filter[seller-operations-contact]=5', 'filter[on-time-card]=true', 'page[limit]=15'],
  ],
])('%s finds shifts with %o', async (at, parameters) => {
  const { demo } = await startApp({ at });
  await screen.findByRole('list', { name: 'Shifts' });

  const request = demo.requests.find(({ address }) => address.includes('/tender-job-schedule-shifts?'));
  expect(decodeURIComponent(request?.address ?? '').split(/[?&]/)).toEqual(
    expect.arrayContaining(parameters),
  );
});

test('a lone first day reads as that day, and a lone last day, which restricts nothing, as no dates', async () => {
  const { visit } = await startApp({ at: `${CUSTOMER}?start-date=2026-06-10` });
  expect(await screen.findByText('Jun 10, 2026')).toBeVisible();

  await visit(`${TRUCKER}?end-date=2026-06-10`);
  await screen.findAllByText('Shifts starting');
  expect(screen.queryByText(/Jun 10/)).toBeNull();
});

test("a customer's open list follows a shift that is moved", async () => {
  const { app, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const { customerShift } = addWorkingShift(db, db.calendar.at(30, '10:41'));
  await visit(CUSTOMER);
  await screen.findByText(/10:41 AM/);

  customerShift.one('job-schedule-shift')?.set({ 'start-at': db.calendar.at(30, '09:13') });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText(/9:13 AM/);
});

test('a link to the shifts of a job names the job', async () => {
  const { demo, visit } = await startApp();
  const plan = demo.db.where('job-production-plans', { 'job-name': 'Collector Road Paving' })[0];

  await visit(`${CUSTOMER}?job-id=${plan?.one('zombie-job')?.id}`);
  await screen.findByRole('button', { name: /^Remove Job: Collector Road Paving/ });
});

test.each([
  ['trailer', '1002'],
  ['tractor', '104'],
])('typing in the %s search drops the earlier choice before any match has come', async (vehicle, number) => {
  const { user, router } = await startApp({ as: 'trucker', at: `${TRUCKER}?${vehicle}=1` });

  await user.click(await screen.findByRole('combobox', { name: new RegExp(vehicle, 'i') }));
  await user.keyboard('10');

  await waitFor(() => expect(router.current?.query[vehicle]).toBeUndefined());
  expect(await screen.findByRole('option', { name: number })).toBeVisible();
});

test.each(['trailer', 'driver'])(
  'a list that is filtered by a deleted %s says so, and can show all again',
  async (name) => {
    const { app, user, router, networkIdle } = await startApp({
      as: 'trucker',
      at: `${TRUCKER}?${name}=999`,
    });

    const filter = await screen.findByRole('combobox', { name: new RegExp(`^${name}`, 'i') });
    await waitFor(() => expect(filter).toHaveTextContent('Selected'));
    await networkIdle();
    expect(flashTexts(app)).toEqual([]);

    await user.click(screen.getByRole('button', { name: new RegExp(`^Clear ${name}`, 'i') }));
    await waitFor(() => expect(router.current?.query).toEqual({}));
  },
);
