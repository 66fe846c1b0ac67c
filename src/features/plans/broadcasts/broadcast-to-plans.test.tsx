import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { BroadcastToPlans } from './broadcast-to-plans';

test('a refused broadcast goes on with the plans that have not had it, and only to the chosen people', async () => {
  const { demo, show, user } = await startPiece();
  const sent = () => demo.db.all('job-production-plan-broadcast-messages').slice(before);
  const before = demo.db.all('job-production-plan-broadcast-messages').length;
  show(<BroadcastToPlans planIds={['1', '2']} onClose={() => {}} />);

  await user.type(await screen.findByRole('textbox', { name: /Message/ }), 'North gate');
  const [first] = within(screen.getByRole('list', { name: 'Plans' })).getAllByRole('listitem');
  await user.click(within(first as HTMLElement).getByRole('checkbox', { name: /^Choose among/ }));
  const [, person] = within(first as HTMLElement).getAllByRole('checkbox');
  await user.click(person as HTMLElement);

  const release = demo.faults.hold({ method: 'POST' });
  await user.click(screen.getByRole('button', { name: 'Send' }));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('POST'));
  release();
  demo.faults.add({ method: 'POST', status: 422, detail: 'Not now', times: 1 });
  await screen.findAllByText('Not now');
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await waitFor(() => expect(sent().map((each) => each.one('job-production-plan')?.id)).toEqual(['1', '2']));
  expect(sent()[0]?.get('user-ids')).toHaveLength(1);
});
