import { spawn } from '@core/tasks/spawn';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { idsUpTo } from '@testing/library-server';
import { scriptedStore } from '@testing/scripted-store';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { loadPlans } from './load-starts';

const STARTS = '/browse/branches/1/monitor/on-time-starts';

test('a plan is late if an incident that counts is under way at its start, and one still to come is neither late nor on time', async () => {
  const { app, demo, visit, user } = await startApp({
    as: 'planner',
    at: `${STARTS}?startOn=2026-06-10&endOn=2026-06-10`,
    prepare: ({ db }) => {
      const { calendar } = db;
      const [late, held, ...others] = db
        .all('job-production-plans')
        .filter((plan) => plan.text('start-on') === calendar.today && plan.one('broker')?.id === '1')
        .filter((plan) => ['approved', 'complete'].includes(plan.text('status')));
      if (!late || !held) throw new Error('Too few plans');

      late.set({ 'job-name': 'Late Lane', 'start-time': '06:00' });
      held.set({ 'job-name': 'Held Hill', 'start-time': '06:00' });
      for (const plan of others) plan.set({ 'start-time': '23:00' });
      others[0]?.set({ 'job-name': 'Evening Row' });
      others[1]?.set({ 'job-name': 'Crew Court', 'start-time': null, status: 'complete' });
      const minutesOff = (plan: typeof late, from: number, to: number) => ({
        subject: plan,
        'job-production-plan': plan,
        kind: 'plant',
        'start-at': calendar.minutesAfter(from, plan.text('start-at')),
        'end-at': calendar.minutesAfter(to, plan.text('start-at')),
      });
      for (const each of db.all('production-incidents')) each.remove();
      db.add('production-incidents', minutesOff(late, -10, 5));
      db.add('production-incidents', minutesOff(held, -30, 0));
      db.add('production-incidents', { ...minutesOff(held, -10, 5), status: 'abandoned' });
    },
  });

  const rowOf = async (name: string) =>
    (await screen.findByRole('link', { name })).closest('tr') as HTMLElement;
  within(await rowOf('Late Lane')).getByText('Late');
  within(await rowOf('Held Hill')).getByText('On time');
  within(await rowOf('Evening Row')).getByText('Not started');
  expect(await rowOf('Crew Court')).not.toHaveTextContent('Not started');
  expect(screen.getByText('Started on Time', { selector: 'dt' }).nextSibling).toHaveTextContent('50%');

  // A hold-up that is reported after the page was opened counts once the user returns to it.
  const reported = demo.db.where('production-incidents', { status: 'abandoned' })[0];
  reported?.set({ status: 'open' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(async () => expect(await rowOf('Held Hill')).toHaveTextContent('Late'));
  reported?.set({ status: 'abandoned' });

  demo.faults.add({ path: '/v1/production-incidents', status: 500, times: 1 });
  await visit(`${STARTS}?startOn=2026-06-09&endOn=2026-06-10`);
  await screen.findByText('Which plans were held up could not be loaded');
  expect(await rowOf('Held Hill')).not.toHaveTextContent('On time');
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(async () => expect(await rowOf('Held Hill')).toHaveTextContent('On time'));

  const countBefore = demo.requests.filter(({ address }) => address.includes('production-incidents')).length;
  await visit(`${STARTS}?startOn=2001-01-01&endOn=2001-01-02`);
  await screen.findByText('No plans in these days');
  expect(demo.requests.filter(({ address }) => address.includes('production-incidents'))).toHaveLength(
    countBefore,
  );
});

test('a plan that another pushes onto the next page is listed once', async () => {
  const { app, nextRequest } = scriptedStore();
  const day = '2026-06-10';
  const load = spawn(app, () => loadPlans({ app }, { startOn: day, endOn: day, filter: {} }));

  for (const ids of [idsUpTo(10), ['10', '11'], []]) {
    const data = ids.map((id) => ({ type: 'job-production-plans', id }));
    await (await nextRequest()).respond({ data });
  }

  expect((await load).data.map(({ id }) => id)).toEqual(idsUpTo(11));
});
