import { Store } from '@data/store/store';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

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

test('a message to chosen people is not sent while nobody is chosen', async () => {
  const { demo, user } = await startApp({ at: MESSAGES });

  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'North gate');
  await user.click(screen.getByRole('radio', { name: 'Chosen people' }));
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await screen.findAllByText('There is nobody to send it to.');
  expect(demo.requests.filter(({ method }) => method === 'POST')).toEqual([]);
});

test('a driver whose start was entered by the foreman still counts as not checked in', async () => {
  const { store } = await startServices();
  const panel = 'job-production-plan.show.broadcast-messages';
  const eventOf = (kind: 'work_start_at' | 'ready_to_work') =>
    store.create(`${panel}.service-event`, { kind });
  const shift = store.create(`${panel}.tender-job-schedule-shift`, {
    serviceEvents: [eventOf('work_start_at')],
  });
  expect(shift.isCheckedIn).toBe(false);

  shift.serviceEvents = [...shift.serviceEvents, eventOf('ready_to_work')];
  expect(shift.isCheckedIn).toBe(true);
});
