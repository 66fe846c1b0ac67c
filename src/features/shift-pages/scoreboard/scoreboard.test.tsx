import type { Row } from '@demo/database/row';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { SessionUser } from '@session/user/session-user';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

const AT = '/browse/branches/1/shift-scoreboard?date=2030-13-45';

const rowTexts = () => [...document.querySelectorAll('tbody tr')].map(({ textContent }) => textContent);

test('shifts without a driver sort last, then first; another column keeps the direction; tickets hide a shift', async () => {
  const { user } = await startApp({ as: 'planner', at: AT });
  const table = within(await screen.findByRole('table'));

  await user.click(table.getByRole('button', { name: 'Driver' }));
  expect(rowTexts().at(-1)).toContain('No driver');
  await user.click(table.getByRole('button', { name: 'Driver' }));
  expect(rowTexts()[0]).toContain('No driver');
  await user.click(table.getByRole('button', { name: 'Start' }));
  expect(table.getByRole('columnheader', { name: 'Start' }).getAttribute('aria-sort')).toBe('descending');

  const before = rowTexts().length;
  await user.click(screen.getByRole('switch', { name: 'Hide With Tickets' }));
  await waitFor(() => expect(rowTexts().length).toBeLessThan(before));
});

test('a server in trouble is left alone until the user goes on, and a refusal stops nothing', async () => {
  const { app, user, demo } = await startApp({ as: 'planner', at: AT });
  await screen.findByRole('table');
  const failNextDay = (status: number) => {
    demo.faults.add({ path: '/v1/job-schedule-shifts', status, detail: 'Not now', times: 1 });
    return user.click(screen.getByRole('button', { name: 'Next day' }));
  };

  await failNextDay(422);
  await screen.findByText('Not now');
  expect(app.use(SessionUser).isSafeToPoll).toBe(true);

  await failNextDay(500);
  const goOn = await screen.findByRole('button', { name: 'Go On Now' });
  expect(app.use(SessionUser).isSafeToPoll).toBe(false);
  await user.click(goOn);
  await screen.findByRole('table');
  expect(app.use(SessionUser).isSafeToPoll).toBe(true);

  await user.click(screen.getByRole('switch', { name: 'Hide Unmanaged' }));
  await screen.findByRole('table');
  const last = demo.requests.findLast(({ address }) => address.startsWith('/v1/job-schedule-shifts'));
  expect(decodeURIComponent(last?.address ?? '')).not.toMatch(/filter\[(is-managed|updated-at-min)/);
});

test('a shift that is called off or moved to another day leaves with the next poll', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, networkIdle } = await startApp({ as: 'planner', at: AT });
  await screen.findByRole('table');
  await networkIdle();
  const isShown = (shift: Row) =>
    rowTexts().some((text) => text?.includes(shift.one('seller-operations-contact')?.text('name') ?? ''));
  const [kept, off, moved] = [0, 1, 2].map((index) => liveShiftOf(demo.db, index)) as [Row, Row, Row];
  expect([kept, off, moved].map(isShown)).toEqual([true, true, true]);

  off.set({ 'cancelled-at': demo.db.calendar.now });
  moved.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(3, '07:00') });
  await act(() => vi.advanceTimersByTimeAsync(301_000));
  await waitFor(() => expect([kept, off, moved].map(isShown)).toEqual([true, false, false]));
});

test('a client that stays open overnight shows the new day', async () => {
  const { clock, demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/shift-scoreboard' });
  await screen.findByRole('table');
  const tomorrow = demo.db.calendar.day(1);
  await visit('/browse/branches/1');
  clock.advance(24 * 3_600_000);

  await visit('/browse/branches/1/shift-scoreboard');
  await waitFor(() => {
    const { address = '' } = demo.requests.findLast((each) => each.address.includes('on-accepted')) ?? {};
    expect(decodeURIComponent(address)).toContain(`filter[start-date]=${tomorrow}`);
  });
});
