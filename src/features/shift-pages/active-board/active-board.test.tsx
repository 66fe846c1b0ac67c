import { PollGate } from '@data/polling/poll-gate';
import type { Row } from '@demo/database/row';
import { addTender } from '@demo/domains/tenders/add-tender';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { LocalSettings } from '@platform/storage/local-settings';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { afterEach, expect, test, vi } from 'vitest';
import { ActiveBoard } from './active-board';

afterEach(() => vi.useRealTimers());

test('a planner finds a driver, sees the check-in and the loads, and a cancelled shift leaves the board', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/shifts' });
  const releaseTickets = demo.faults.hold({ path: '/v1/material-transactions' });
  const shift = livePlanOf(demo.db).one('job-schedule-shifts');
  const name = shift?.one('accepted-driver')?.text('name') ?? '';
  const rows = async () => within(await screen.findByRole('list', { name: 'Shifts' }));
  const before = (await rows()).getAllByRole('listitem').length;

  await user.type(screen.getByRole('searchbox', { name: /Driver, trailer/ }), name.toUpperCase());
  await waitFor(async () => expect((await rows()).getAllByRole('listitem').length).toBeLessThan(before));
  expect((await rows()).getByRole('button', { name: /Checked in/ })).not.toHaveTextContent(/0 of/);
  releaseTickets();

  const row = await (await rows()).findByRole('button', { name: /Checked in.* [1-9]\d*( of \d+)? loads/ });

  await user.click(row);
  await user.click(await screen.findByRole('button', { name: 'Cancel Shift' }));
  const question = within(await screen.findByRole('alertdialog'));
  expect(question.getByText(`At work: ${name}.`, { exact: false })).toBeVisible();

  // The planner can close the shift before the server has answered.
  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/job-schedule-shifts' });
  await user.click(question.getByRole('button', { name: 'Cancel Shift' }));
  await user.click(await screen.findByRole('button', { name: 'Close' }));
  release();
  await waitFor(() => expect(row.isConnected).toBe(false));
  expect(shift?.get('cancelled-at')).toBeTruthy();
});

test('before a shift is cancelled, the trucker is named who has it by now', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/shifts' });
  const { db } = demo;
  const shift = livePlanOf(db).one('job-schedule-shifts') as Row;
  const name = new RegExp(shift.one('accepted-driver')?.text('name') ?? '');
  const list = within(await screen.findByRole('list', { name: 'Shifts' }));
  const [row] = list.getAllByRole('button', { name });

  shift.one('accepted-broker-tender-job-schedule-shift.tender')?.set({ status: 'returned' });
  const seller = db.add('truckers', { 'company-name': 'Heron Haulage', broker: 1 });
  addTender([shift], { seller, status: 'accepted' });
  await user.click(row ?? document.body);
  await user.click(await screen.findByRole('button', { name: 'Cancel Shift' }));
  const question = within(await screen.findByRole('alertdialog'));
  expect(question.getByText(/^Heron Haulage, no driver yet\./)).toBeVisible();
});

test('the panel of a late driver shows the check-in, as the list beside it does', async () => {
  const { app, user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/shifts' });
  const planned = livePlanOf(demo.db).one('job-schedule-shifts');
  const worked = planned?.one('accepted-broker-tender-job-schedule-shift');
  for (const event of worked?.many('service-events') ?? []) event.remove();
  const name = new RegExp(planned?.one('accepted-driver')?.text('name') ?? '');
  await user.click((await screen.findAllByRole('button', { name }))[0] ?? document.body);
  const checkIn = (await screen.findByText('Check-in')).parentElement;
  expect(checkIn).toHaveTextContent('Not yet');

  demo.db.add('service-events', {
    'tender-job-schedule-shift': worked,
    kind: 'ready_to_work',
    'occurred-at': demo.db.calendar.now,
  });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(checkIn).not.toHaveTextContent('Not yet'));
});

test('whoever turns to another shift is not asked whether to cancel the one before', async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: '/browse/branches/1/shifts' });
  const list = within(await screen.findByRole('list', { name: 'Shifts' }));
  const [first, second] = list.getAllByRole('button', { name: /Checked in/ });
  const release = demo.faults.hold({ path: 'tender-job-schedule-shifts.service-events' });

  await user.click(first ?? document.body);
  await user.click(await screen.findByRole('button', { name: 'Cancel Shift' }));
  await user.click(second ?? document.body);
  release();
  await networkIdle();
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('the map shows where drivers are for the work of today, not for that of another day', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1' });
  app.use(LocalSettings).setSetting(null, 'activeShiftsPlanInfoView', 'map');
  const shifts = livePlanOf(demo.db).many('job-schedule-shifts');
  const driverId = shifts[0]?.one('accepted-driver')?.id;
  const isLocated = () =>
    demo.requests
      .splice(0)
      .some(
        ({ address }) =>
          address.startsWith('/v1/user-location-estimates') &&
          decodeURIComponent(address).split(/[=,&]/).includes(String(driverId)),
      );

  await visit('/browse/branches/1/active-shifts');
  await screen.findByRole('list', { name: 'Shifts' });
  await waitFor(() => expect(isLocated()).toBe(true));

  for (const shift of shifts) shift.set({ 'start-at': `${demo.db.calendar.day(-1)}T04:00:00-05:00` });
  await user.click(screen.getByRole('radio', { name: 'Yesterday' }));
  await screen.findByRole('list', { name: 'Shifts' });
  expect(isLocated()).toBe(false);

  const tomorrow = demo.db.calendar.day(1);
  for (const shift of shifts) shift.set({ 'start-at': `${tomorrow}T04:00:00-05:00` });
  await visit(`/browse/branches/1/active-shifts?date=${tomorrow}`);
  await screen.findByRole('list', { name: 'Shifts' });
  expect(isLocated()).toBe(false);
});

test("the night's shifts stay on the board after midnight, beside those that begin then, until they are over", async () => {
  const { demo, clock, visit } = await startApp({ as: 'planner', at: '/browse/branches/1' });
  const { today } = demo.db.calendar;
  const [night, early] = livePlanOf(demo.db).many('job-schedule-shifts');
  const drivers = [night, early].map((shift) => shift?.one('accepted-driver')?.text('name') ?? '');
  night?.set({ 'start-at': `${today}T19:00:00-05:00` });
  early?.set({ 'start-at': `${demo.db.calendar.day(1)}T01:30:00-05:00` });

  const shown = async () => {
    await visit('/browse/branches/1');
    await visit('/browse/branches/1/active-shifts');
    const list = await screen.findByRole('list', { name: 'Shifts' });
    return within(list)
      .getAllByRole('button', { name: new RegExp(drivers.join('|')) })
      .map(({ textContent }) => /^.*? [AP]M/.exec(textContent)?.[0]);
  };
  clock.advance(Date.parse(`${demo.db.calendar.day(1)}T00:45:00-05:00`) - clock.now().getTime());
  expect(await shown()).toEqual(expect.arrayContaining(['Wed 7:00 PM', '1:30 AM']));
  clock.advance(5 * 3_600_000);
  expect(await shown()).toEqual(expect.arrayContaining(['Wed 7:00 PM', '1:30 AM']));
});

test("today's shifts show although last night's could not be loaded, and a notice says so", async () => {
  const { app, demo, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1',
    now: new Date('2026-06-10T08:40:00Z'),
  });
  demo.faults.add({ path: 'start-at-min', status: 500 });

  await visit('/browse/branches/1/active-shifts');
  await screen.findByRole('list', { name: 'Shifts' });
  await waitFor(() => expect(app.use(FlashMessages).queue).toHaveLength(1));
});

test("a trucker's driver is sent to the list of shifts", async () => {
  const { app, router } = await startApp({
    as: 'driver',
    at: '/browse/branches/1/truckers/1/shifts/active-shifts',
  });

  await waitFor(() => expect(flashTexts(app)).toContain('You do not have permission to view that screen.'));
  await waitFor(() => expect(router.current?.address).toMatch(/truckers\/1\/shifts$/));
});

test('the loads are counted on after a refresh that found no signal', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { app, demo } = await startSession({ as: 'planner' });
  vi.spyOn(app.use(PollGate), 'isSafeToPoll', 'get').mockReturnValue(true);
  const { today } = demo.db.calendar;
  const board = new ActiveBoard(app, {
    organizationModelName: 'broker',
    organizationId: '1',
    startDateMin: today,
    startDateMax: today,
  });
  const countRequests = () =>
    demo.requests.filter(({ address }) => address.startsWith('/v1/material-transactions')).length;

  board.setUp();
  await board.load.wait();
  await expect.poll(countRequests).toBeGreaterThan(0);

  demo.faults.add({ path: '/v1/material-transactions', drop: true });
  await vi.advanceTimersByTimeAsync(6 * 60_000);
  const lost = countRequests();
  await vi.advanceTimersByTimeAsync(6 * 60_000);
  expect(countRequests()).toBeGreaterThan(lost);
  board.destroy();
});

test('a client that stays open overnight shows the new day', async () => {
  const { clock, demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/active-shifts' });
  await screen.findByRole('list', { name: 'Shifts' });
  const tomorrow = demo.db.calendar.day(1);
  await visit('/browse/branches/1');
  clock.advance(24 * 3_600_000);

  await visit('/browse/branches/1/active-shifts');
  await waitFor(() => {
    const { address = '' } = demo.requests.findLast((each) => each.address.includes('start-date-min')) ?? {};
    expect(decodeURIComponent(address)).toContain(`filter[start-date-min]=${tomorrow}`);
  });
});
