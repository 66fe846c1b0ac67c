import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { observer } from 'mobx-react-lite';
import { expect, onTestFinished, test, vi } from 'vitest';
import { useIncidentsOfPlans } from './use-incidents-of-plans';

const INCIDENTS = '/browse/branches/1/customers/1/job-production-plans/901/incidents';

/** Plan 901 has one open incident, and a gap of 70 minutes between its two tickets. */
function start() {
  return startApp({
    as: 'planner',
    at: INCIDENTS,
    prepare({ db }) {
      const { calendar } = db;
      const plan = db.add('job-production-plans', {
        id: 901,
        customer: 1,
        'job-name': 'Elm Court',
        'start-on': calendar.day(-1),
      });
      const add = (values: object) =>
        db.add('safety-incidents', {
          subject: plan,
          'job-production-plan': plan,
          broker: 1,
          'start-at': calendar.at(-1, '08:00'),
          ...values,
        });

      const parent = add({ id: 901, headline: 'Cones blew over' });
      add({ headline: 'A child', parent });
      add({ headline: 'Given up', status: 'abandoned' });

      for (const time of ['09:00', '10:10']) {
        db.add('material-transactions', {
          'job-production-plan': plan,
          'transaction-at': calendar.at(-1, time),
        });
      }
    },
  });
}

test('lists the plan’s own incidents, and drops one that was abandoned meanwhile', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, networkIdle } = await start();
  const list = await screen.findByRole('list', { name: 'Incidents' });
  expect(
    within(list)
      .getAllByRole('listitem')
      .map((row) => row.textContent),
  ).toEqual([expect.stringContaining('Cones blew over')]);
  await networkIdle();

  demo.db.get('incidents', 901).set({ status: 'abandoned' });
  await act(() => vi.advanceTimersByTimeAsync(10_000));

  await screen.findByText('No incidents on this plan');
});

test('plans are not said to have no incidents while theirs are on their way', async () => {
  const { demo, show } = await startPiece({ as: 'planner' });
  const Count = observer(function CountOf({ planIds }: { planIds: readonly string[] }) {
    const { value } = useIncidentsOfPlans(planIds);
    return <p>{value ? `${value.length} incidents` : 'Loading'}</p>;
  });

  const { rerender } = show(<Count planIds={[]} />);
  await screen.findByText('0 incidents');

  const release = demo.faults.hold({ path: '/v1/incidents' });
  rerender(<Count planIds={['1']} />);
  await screen.findByText('Loading');
  release();
  await screen.findByText(/incidents/);
});

test('a detected gap is not offered while it may have been recorded already', async () => {
  const { demo, visit } = await start();
  await visit('/browse/branches/1');
  const release = demo.faults.hold({ path: '/v1/incidents' });
  await visit(INCIDENTS);
  await screen.findByRole('list', { name: 'Detected incidents' });
  expect(screen.queryByRole('button', { name: 'Record Incident' })).toBeNull();

  release();
  await screen.findByRole('button', { name: 'Record Incident' });

  await visit('/browse/branches/1');
  demo.faults.add({ path: '/v1/incidents', status: 422, detail: 'Not now' });
  await visit(INCIDENTS);
  await screen.findByText('Not now');
  await screen.findByRole('list', { name: 'Detected incidents' });
  expect(screen.queryByRole('button', { name: 'Record Incident' })).toBeNull();
});

test('a gap that goes on while the page is open is recorded as long as it is by then', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, networkIdle } = await start();
  const gaps = within(await screen.findByRole('list', { name: 'Detected incidents' }));
  gaps.getByText('35min lost');
  await networkIdle();

  const [, last] = demo.db.where('material-transactions', { 'job-production-plan': 901 });
  last?.set({ 'transaction-at': demo.db.calendar.at(-1, '12:10') });
  await act(() => vi.advanceTimersByTimeAsync(60_000));

  await gaps.findByText('2h, 35min lost');
});

test('a detected gap is recorded with its lost minutes, also if the response was lost, and a refusal leaves nothing behind', async () => {
  const { user, demo, router, store } = await start();
  demo.faults.add({
    method: 'POST',
    path: '/v1/production-incidents',
    status: 422,
    detail: 'Not now',
    times: 1,
  });

  await user.click(await screen.findByRole('button', { name: 'Record Incident' }));
  await screen.findByText(/Not now/);
  expect(store.peekAll('production-incident')).toEqual([]);

  demo.faults.add({ method: 'POST', path: '/v1/production-incidents', drop: 'response', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Record Incident' }));
  await waitFor(() => expect(router.current?.address).not.toBe(INCIDENTS));

  const [saved] = demo.db.where('production-incidents', { 'job-production-plan': 901 });
  expect([saved?.number('net-impact-minutes'), saved?.text('description')]).toEqual([
    35,
    'Created from detected production incident.',
  ]);
  expect(router.current?.address).toBe(`${INCIDENTS}/${saved?.id}`);
});
