import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { PlanPeople } from './plan-people';

const MESSAGES = '/browse/branches/1/customers/1/job-production-plans/1/broadcast-messages';

test('a message goes to the people whom the address names, and stays until hiding it succeeds', async () => {
  const { app, demo, user, visit } = await startApp();
  const plan = demo.db.get('job-production-plans', 1);
  const plannerId = Number(plan.one('planner')?.id);

  await visit(`${MESSAGES}?selectedUserIds=${plannerId},99999`);
  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'North gate');
  await user.type(screen.getByRole('textbox', { name: /Summary/ }), 'Way in');
  await user.click(screen.getByRole('button', { name: 'Send' }));

  const list = within(await screen.findByRole('list', { name: 'Sent messages' }));
  const sent = plan.many('job-production-plan-broadcast-messages').at(-1);
  expect(sent?.get('user-ids')).toEqual([plannerId]);
  expect(sent?.text('summary')).toBe('Way in');

  async function hide() {
    await user.click(await list.findByRole('button', { name: 'Hide message' }));
    await user.click(await screen.findByRole('button', { name: 'Hide' }));
  }

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Not yours to hide', times: 1 });
  await hide();
  await screen.findByText('Not yours to hide');
  expect(list.getByText('North gate')).toBeDefined();
  expect(app.use(Store).peek('job-production-plan-broadcast-message', sent?.id)?.isHidden).toBe(false);

  await hide();
  await waitFor(() => expect(screen.queryByText('North gate')).toBeNull());
  expect(sent?.flag('is-hidden')).toBe(true);
});

test('a message to everybody also reaches somebody who has joined the plan since the page was loaded', async () => {
  const { demo, user } = await startApp({ at: MESSAGES });
  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'Come at 9');

  const plan = demo.db.get('job-production-plans', 1);
  const planner = demo.db.add('users', { name: 'Ann' });
  plan.set({ planner });
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await screen.findByText(/^Message sent to/);
  const sent = plan.many('job-production-plan-broadcast-messages').at(-1);
  expect(sent?.get('user-ids')).toContain(Number(planner.id));
});

test('a message is hidden although the user leaves the page right after the question', async () => {
  const { demo, user, visit } = await startApp();
  const sent = demo.db.add('job-production-plan-broadcast-messages', {
    'job-production-plan': 1,
    message: 'North gate',
  });
  await visit(MESSAGES);
  const list = within(await screen.findByRole('list', { name: 'Sent messages' }));
  await user.click(list.getAllByRole('button', { name: 'Hide message' })[0] as HTMLElement);

  const respond = demo.faults.hold({ method: 'GET', path: '/v1/job-production-plan-broadcast-messages' });
  await user.click(await screen.findByRole('button', { name: 'Hide' }));
  await visit('/about');
  respond();
  await waitFor(() => expect(sent.flag('is-hidden')).toBe(true));
});

test('whoever returns to write another message writes to everybody again', async () => {
  const { demo, router } = await startApp({ at: `${MESSAGES}?selectedUserIds=1` });
  const findRadio = (name: RegExp) => screen.findByRole('radio', { name });
  expect(await findRadio(/^Chosen people/)).toBeChecked();

  const page = 'browse.branches.show.customers.show.job-production-plans.show';
  router.transitionTo(page);
  await screen.findByRole('heading', { name: demo.db.get('job-production-plans', 1).text('job-name') });
  router.transitionTo(`${page}.broadcast-messages`);
  expect(await findRadio(/^Everybody on the plan/)).toBeChecked();
});

test('a message to chosen people is not sent while nobody is chosen', async () => {
  const { demo, user } = await startApp({ at: MESSAGES });

  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'North gate');
  await user.click(screen.getByRole('radio', { name: 'Chosen people' }));
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await screen.findAllByText('There is nobody to send it to.');
  expect(demo.requests.filter(({ method }) => method === 'POST')).toEqual([]);
});

test('a driver whose start only the foreman has entered works, but has not checked in', async () => {
  const { demo, store, show } = await startPiece();
  const live = livePlanOf(demo.db);
  const shifts = live.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift').slice(0, 3);
  const begin = (shift: Row | undefined, kind: string) => {
    for (const event of shift?.many('service-events') ?? []) event.remove();
    demo.db.add('service-events', { 'tender-job-schedule-shift': shift, kind });
  };
  begin(shifts[0], 'work_start_at');
  begin(shifts[1], 'ready_to_work');
  begin(shifts[2], 'work_start_at');
  demo.db.add('time-cards', { 'tender-job-schedule-shift': shifts[2], status: 'submitted' });

  const plan = await store.find('job-production-plan.show.broadcast-messages.job-production-plan', live.id, {
    include: [
      { 'tender-job-schedule-shifts': ['seller-operations-contact', 'service-events', 'time-cards'] },
    ],
  });
  show(<PlanPeople plan={plan} />);

  const rows = await screen.findAllByRole('listitem');
  const stateOf = (shift: Row) => {
    const name = shift.one('seller-operations-contact')?.text('name') ?? '';
    const text = rows.find((row) => row.textContent.includes(name))?.textContent;
    return text && (/Checked in|Done/.exec(text)?.[0] ?? 'neither');
  };
  expect(shifts.map(stateOf)).toEqual(['neither', 'Checked in', 'Done']);

  const working = plan.shiftsWithDrivers.filter(({ isWorking }) => isWorking).map(({ id }) => id);
  expect(shifts.map(({ id }) => working.includes(id))).toEqual([true, true, false]);
});
