import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { BroadcastToPlans } from './broadcast-to-plans';

test('a broadcast names the plan that was refused, goes on with the others, and is sent to nobody twice', async () => {
  const { demo, show, user } = await startPiece();
  const sent = () => demo.db.all('job-production-plan-broadcast-messages').slice(before);
  const before = demo.db.all('job-production-plan-broadcast-messages').length;
  show(<BroadcastToPlans planIds={['1', '2']} onClose={() => {}} />);

  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'North gate');
  const [first] = within(screen.getByRole('list', { name: 'Plans' })).getAllByRole('listitem');
  await user.click(within(first as HTMLElement).getByRole('checkbox', { name: /^Choose among/ }));
  const [, person] = within(first as HTMLElement).getAllByRole('checkbox');
  await user.click(person as HTMLElement);

  demo.faults.add({ method: 'POST', status: 422, detail: 'Not now', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Send' }));
  await screen.findByText(/.+: not now/i);
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await waitFor(() => expect(sent().map((each) => each.one('job-production-plan')?.id)).toEqual(['2', '1']));
  expect(sent()[1]?.get('user-ids')).toHaveLength(1);
});

test('a broadcast also reaches somebody who has joined a plan while it was being written', async () => {
  const { demo, show, user } = await startPiece();
  show(<BroadcastToPlans planIds={['1']} onClose={() => {}} />);
  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'North gate');
  const plan = demo.db.get('job-production-plans', 1);
  const planner = demo.db.add('users', { name: 'Ann' });
  plan.set({ planner });

  await user.click(screen.getByRole('button', { name: 'Send' }));
  const sent = () => plan.many('job-production-plan-broadcast-messages').at(-1);
  await waitFor(() => expect(sent()?.get('user-ids')).toContain(Number(planner.id)));
});
