import { LIVE_PLAN_NAME, livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { readTable } from '@ui/tables/read-table';
import { expect, onTestFinished, test, vi } from 'vitest';

const REQUIREMENTS = 'job-production-plan-material-type-quality-control-requirements';

test('a plan without a planner leaves the cell empty, and a refused note stays in its editor', async () => {
  const { demo, user } = await startApp({
    at: '/browse/branches/1/quality-control-requirements?groupings=startOn,qcType',
    prepare({ db }) {
      for (const plan of db.all('job-production-plans')) plan.set({ planner: null });
    },
  });
  const rows = await screen.findAllByText('every 500 ft');
  expect(screen.queryByText('null')).toBeNull();
  expect(screen.getAllByText(/^\w+day, \w+ \d+ \| Density$/).length).toBeGreaterThan(0);

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Locked', times: 1 });
  fireEvent.click(rows[0] as HTMLElement);
  const editor = await screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Note' });
  await user.clear(editor);
  await user.type(editor, 'twice a day');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText('Locked');
  expect(editor.value).toBe('twice a day');
  expect(demo.db.all(REQUIREMENTS).some((row) => row.text('note') === 'twice a day')).toBe(false);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(demo.db.all(REQUIREMENTS).some((row) => row.text('note') === 'twice a day')).toBe(true),
  );
});

test('a site in the address narrows the rows, and the other sites stay on offer', async () => {
  const { user } = await startApp({ at: '/browse/branches/1/quality-control-requirements?sites=0-M' });
  expect(await screen.findByText('Nothing matches these filters')).toBeVisible();

  await pickOption(user, 'Site', 'Elgin Asphalt Plant');

  const [, ...rows] = within(await screen.findByRole('table', { name: 'Requirements' })).getAllByRole('row');
  expect(rows.every((row) => row.textContent.includes('Elgin Asphalt Plant'))).toBe(true);
});

test.each([
  ['Cancelled', { status: 'cancelled' }],
  ['Scrapped', { status: 'scrapped' }],
  ['On hold', { 'is-on-hold': true }],
])('an export marks plans as "%s", so that nobody goes there to test', async (label, values) => {
  await startApp({
    at: '/browse/branches/1/quality-control-requirements',
    prepare({ db }) {
      const plans = { 'job-name': 'Ridge Road Widening', 'start-on': db.calendar.today };
      db.where('job-production-plans', plans)[0]?.set(values);
    },
  });
  const table = await screen.findByRole<HTMLTableElement>('table', { name: 'Requirements' });

  expect(readTable(table).map(([, job]) => job)).toContain(`Ridge Road Widening ${label}`);
});

test('a plan that has no start time yet does not seem to start at midnight', async () => {
  await startApp({
    at: '/browse/branches/1/quality-control-requirements',
    prepare({ db }) {
      for (const plan of db.all('job-production-plans')) plan.set({ 'start-time': null });
    },
  });

  await screen.findByRole('table', { name: 'Requirements' });
  expect(screen.queryByText(/12:00 AM/)).toBeNull();
});

test('a job that is cancelled while the page is open is crossed out, and a half-written note stays', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo } = await startApp({ at: '/browse/branches/1/quality-control-requirements' });
  fireEvent.click((await screen.findAllByText('every 500 ft'))[0] as HTMLElement);
  const editor = await screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Note' });
  fireEvent.change(editor, { target: { value: 'twice a day' } });

  const { db } = demo;
  const plans = { 'job-name': 'Ridge Road Widening', 'start-on': db.calendar.today };
  db.where('job-production-plans', plans)[0]?.set({ status: 'cancelled' });
  await act(() => vi.advanceTimersByTimeAsync(6 * 60_000));

  expect((await screen.findAllByText('Cancelled')).length).toBeGreaterThan(0);
  expect(screen.getByRole('textbox', { name: 'Note' })).toBe(editor);
  expect(editor.value).toBe('twice a day');
});

test("before dawn the tests of last night's job are one press away while it goes on", async () => {
  const { demo, user, visit, networkIdle } = await startApp({
    now: new Date('2026-06-11T08:30:00Z'),
    at: '/browse/branches/1/quality-control-requirements',
  });
  const { db } = demo;
  await screen.findByRole('table', { name: 'Requirements' });
  await networkIdle();
  // Nothing is to be tested there yet.
  expect(screen.queryByText(/^Also at work now/)).toBeNull();

  db.add(REQUIREMENTS, {
    'job-production-plan-material-type': livePlanOf(db).many('job-production-plan-material-types')[0],
    'quality-control-classification': db.where('quality-control-classifications', { name: 'Density' })[0],
    note: 'each hour of the night',
  });
  await visit('/browse/branches/1');
  await visit('/browse/branches/1/quality-control-requirements');
  await screen.findByText(new RegExp(`^Also at work now: ${LIVE_PLAN_NAME}`));
  expect(screen.queryByText('each hour of the night')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByText('each hour of the night');
});
