import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

async function startMonitor() {
  const started = await startApp({ as: 'planner', at: '/browse/branches/1/monitor' });
  const plan = livePlanOf(started.demo.db);

  await started.visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${plan.id}`);
  await screen.findByText('Delivered');
  const click = async (text: string | RegExp) => fireEvent.click(await screen.findByText(text));

  return { ...started, plan, click };
}

test('a poll asks only for changes, and the one after a dropped poll catches up', async () => {
  const { demo, plan, click } = await startMonitor();
  const fullLoads = () =>
    demo.requests.filter(({ address }) => /job-production-plans\?.*material-transactions/.test(address))
      .length;
  const poll = async () => {
    await click('Pause');
    await click('Follow');
  };

  plan.many('material-transactions').at(-1)?.set({ 'ticket-number': 'CHANGED' });
  demo.faults.add({ path: '/v1/material-transactions', drop: true, times: 1 });
  await poll();
  await screen.findByText('These figures may be out of date');

  await poll();
  await screen.findByText('CHANGED');
  await waitFor(() => expect(screen.queryByText('These figures may be out of date')).toBeNull());
  expect(fullLoads()).toBe(1);
});

test('a refused incident keeps its range, and a detected one is saved with its impact', async () => {
  const { demo, plan, click } = await startMonitor();
  const recorded = (description: string) =>
    plan.many('incidents').find((row) => row.text('description') === description);

  await click('Mark a Range');
  demo.faults.add({
    method: 'POST',
    path: '/v1/production-incidents',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await click('Record Production Incident');
  await screen.findByText('Not now');
  expect(screen.queryByText(/was added to the plan/)).toBeNull();

  await click('Record Production Incident');
  await screen.findByText('Created via plan monitoring chart.');
  expect(recorded('Created via plan monitoring chart.')?.number('net-impact-minutes')).toBe(30);

  const detected = (await screen.findByText('Detected slowdowns')).parentElement as HTMLElement;
  fireEvent.click(within(detected).getAllByRole('button')[0] as HTMLElement);
  await click('Record Production Incident');
  await screen.findByText('Created from detected production incident.');
  expect(recorded('Created from detected production incident.')?.number('net-impact-minutes')).not.toBe(0);
});

test('refused values leave the records, a failed mix lookup is asked again, and every panel has figures', async () => {
  const { demo, user, click } = await startMonitor();

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Locked' });
  const [match] = screen.getAllByLabelText<HTMLInputElement>(/^Match of/);
  fireEvent.click(match as HTMLElement);
  await screen.findByText('Locked');
  expect(match?.checked).toBe(false);

  demo.faults.add({ path: '/v1/material-mix-design-matches', status: 500, times: 1 });
  await click('Raw Materials');
  await screen.findByText('The mix design lookup failed');
  await click('Simulator');
  await click('Add Scenario');
  await screen.findByText('Fit Trucks');
  await click('Raw Materials');
  await waitFor(() => expect(screen.getAllByText('Raw Material')).toHaveLength(2));

  await click('Projection');
  const projected = async () => (await screen.findByText('Projected Rate')).parentElement?.textContent;
  const before = await projected();
  fireEvent.click(
    within(screen.getByText('Trucks that go on hauling').parentElement as HTMLElement).getAllByRole(
      'checkbox',
      { checked: true },
    )[0] as HTMLElement,
  );
  expect(await projected()).not.toBe(before);

  await click('Cycles');
  await screen.findByText(/the median of/);
  await click('52 min');
  await user.type(screen.getByRole('textbox', { name: 'Possible cycle minutes' }), '0{Enter}');
  await waitFor(() => expect(screen.getAllByText('Locked')).toHaveLength(2));
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Possible cycle minutes' }).value).toMatch(
    /0$/,
  );
  expect(document.body.textContent).not.toMatch(/NaN|Infinity|undefined/);
});

test('an unknown plan is not found', async () => {
  await startApp({ at: '/browse/branches/1/monitor/job-production-plan-monitoring?planId=999999' });

  expect(await screen.findByText('Plan not found')).toBeTruthy();
});
