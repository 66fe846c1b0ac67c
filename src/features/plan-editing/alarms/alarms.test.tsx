import { spawn } from '@core/tasks/spawn';
import { PollGate } from '@data/polling/poll-gate';
import { Store } from '@data/store/store';
import { addPerson } from '@demo/domains/people/add-person';
import { addMember } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AlarmDraft } from './alarm-draft';
import { Alarms } from './alarms';

async function showAlarms(marks: readonly number[]) {
  const { app, show, user, demo, store } = await startPiece({ as: 'planner' });
  const plan = addPlan(demo.db.get('job-sites', 1));
  for (const tons of marks) demo.db.add('job-production-plan-alarms', { 'job-production-plan': plan, tons });

  await store.query('job-production-plan-alarm', {});
  show(<Alarms plan={await store.find('job-production-plan', plan.id, { include: 'customer' })} />);

  return { app, user, demo, plan };
}

test("a plan's own alarms are listed by tons, and a refused delete brings one back", async () => {
  const { user, demo } = await showAlarms([50, 10]);
  const titles = () => screen.getAllByText(/^\d+ tons?$/).map((title) => title.textContent);

  const [first] = await screen.findAllByRole('listitem');
  expect(titles()).toEqual(['10 tons', '50 tons']);

  demo.faults.add({ method: 'DELETE', status: 422 });
  await user.click(within(first ?? document.body).getByRole('button', { name: 'Delete alarm' }));
  await user.click(await screen.findByRole('button', { name: 'Delete Alarm' }));

  await screen.findByText('Problem deleting alarm.');
  expect(titles()).toEqual(['10 tons', '50 tons']);
});

test('the shortcut makes an alarm at 1 ton, and a second try after a refused subscriber makes no twin', async () => {
  const { user, demo, plan } = await showAlarms([]);
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-alarm-subscribers',
    status: 422,
    detail: 'Busy',
    times: 1,
  });

  await user.click(screen.getByRole('button', { name: 'Add Alarm' }));
  await pickOption(user, 'Shortcut', 'Job Production Starts');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByText('Busy');

  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  expect(plan.many('job-production-plan-alarms').map((alarm) => alarm.get('tons'))).toEqual([1]);
  expect(plan.many('job-production-plan-alarms.job-production-plan-alarm-subscribers')).toHaveLength(1);
});

test("the branch's people can subscribe too", async () => {
  const { user, demo, plan } = await showAlarms([]);
  const colleague = addPerson(demo.db, 'Zora Quill');
  addMember(demo.db.get('brokers', 1), colleague);

  await user.click(screen.getByRole('button', { name: 'Add Alarm' }));
  await pickOption(user, 'Shortcut', 'Job Production Starts');
  await user.click(screen.getByRole('combobox', { name: /^Subscribers/ }));
  await user.keyboard('Zora');
  await user.click(await screen.findByRole('option', { name: 'Zora Quill' }));
  await user.keyboard('{Escape}');
  await user.click(screen.getByRole('button', { name: 'Create' }));

  const subscribers = () =>
    plan.many('job-production-plan-alarms.job-production-plan-alarm-subscribers.subscriber');
  await waitFor(() => expect(subscribers()).toContain(colleague));
});

test('whoever a colleague subscribes while an alarm is edited stays subscribed', async () => {
  const { app, demo, plan } = await showAlarms([10]);
  const [row] = plan.many('job-production-plan-alarms');
  const store = app.use(Store);
  const alarm = await store.find('job-production-plan-alarm', row?.id ?? '', {
    include: 'job-production-plan-alarm-subscribers',
  });
  const draft = new AlarmDraft(app, { plan: await store.find('job-production-plan', plan.id), alarm });

  demo.db.add('job-production-plan-alarm-subscribers', {
    'job-production-plan-alarm': row,
    subscriber: 2,
  });
  await alarm.reload({ include: 'job-production-plan-alarm-subscribers' });
  draft.tons = 20;
  await spawn(store, () => draft.save());

  expect(row?.get('tons')).toBe(20);
  expect(row?.many('job-production-plan-alarm-subscribers')).toHaveLength(1);
});

test('whoever is taken off again after a refused try does not stay subscribed', async () => {
  const { app, demo, plan } = await showAlarms([10]);
  const [row] = plan.many('job-production-plan-alarms');
  const subscribers = () => row?.many('job-production-plan-alarm-subscribers') ?? [];
  demo.db.add('job-production-plan-alarm-subscribers', { 'job-production-plan-alarm': row, subscriber: 2 });
  const store = app.use(Store);
  const alarm = await store.find('job-production-plan-alarm', row?.id ?? '', {
    include: 'job-production-plan-alarm-subscribers',
    reload: true,
  });
  const draft = new AlarmDraft(app, { plan: await store.find('job-production-plan', plan.id), alarm });

  draft.subscriberIds = ['1'];
  demo.faults.add({ method: 'DELETE', status: 422, detail: 'Busy', times: 1 });
  await expect(spawn(store, () => draft.save())).rejects.toThrow();
  expect(subscribers()).toHaveLength(2);

  draft.subscriberIds = [];
  await spawn(store, () => draft.save());
  expect(subscribers()).toHaveLength(0);
});

test('the list is refreshed every ten minutes, except while the user is idle', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const wait = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));

  const { app, demo, plan } = await showAlarms([10]);
  const isSafeToPoll = vi.spyOn(app.use(PollGate), 'isSafeToPoll', 'get').mockReturnValue(false);
  await screen.findByText('10 tons');
  demo.db.add('job-production-plan-alarms', { 'job-production-plan': plan, tons: 20 });
  const requestCount = demo.requests.length;

  await wait(10);
  isSafeToPoll.mockReturnValue(true);
  await wait(9);
  expect(demo.requests).toHaveLength(requestCount);

  await wait(1);
  await screen.findByText('20 tons');
});
