import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

async function openMenu(at = '/browse') {
  const started = await startApp({ as: 'planner', at });
  await started.user.click(screen.getByRole('button', { name: 'Quick menu' }));
  await screen.findByRole('textbox', { name: 'Find a record, then a page of it' });

  return started;
}

test("Shift+Enter fixes one of today's plans, then its page, which Enter opens", async () => {
  const { user, demo, router } = await openMenu();
  const plan = demo.db
    .where('job-production-plans', { 'start-on': demo.db.calendar.today })
    .find((each) => each.text('job-name') && !each.text('job-name').includes(':'));
  const name = plan?.text('job-name') ?? '';

  await user.keyboard(name);
  const results = within(screen.getByRole('list', { name: 'Results' }));
  await results.findByRole('link', { name: 'Broadcast' });
  while (!results.queryByRole('link', { name: 'Broadcast', current: true })) {
    const before = results.getByRole('link', { current: true });
    await user.keyboard('{ArrowRight}');
    if (results.getByRole('link', { current: true }) === before) await user.keyboard('{ArrowDown}');
  }

  await user.keyboard('{Shift>}{Enter}{/Shift}{ArrowDown}{ArrowDown}{ArrowDown}');
  expect(results.getAllByRole('listitem')).toHaveLength(1);
  await user.keyboard('{Shift>}{Enter}{/Shift}{Enter}');
  await waitFor(() => expect(router.current?.path).toMatch(/job-production-plans\/\d+\/broadcast-messages$/));
});

test('a ticket is found by its number, and a void one only when it is asked for', async () => {
  const { user, demo } = await openMenu();
  const ticket = demo.db.all('material-transactions').find((row) => row.text('ticket-number').length > 3);
  ticket?.set({ status: 'invalidated' });

  await user.click(screen.getByRole('button', { name: 'Find By Ticket Number' }));
  await user.type(screen.getByRole('textbox'), ticket?.text('ticket-number') ?? '');
  await screen.findByText('No tickets found');
  await user.click(screen.getByRole('switch', { name: 'Show void tickets' }));
  expect(await screen.findByText('Void')).toBeVisible();
});

test('the organization in view comes first, and two colons name one of its pages', async () => {
  const { user, demo } = await openMenu('/browse/branches/1');
  const branch = demo.db.get('brokers', '1').text('company-name');

  const results = within(screen.getByRole('list', { name: 'Results' }));
  expect(results.getAllByRole('listitem')[0]).toHaveTextContent(branch);

  // "Driver Day Status" also fits, and stands before it.
  await user.type(screen.getByRole('textbox'), `${branch}:Driver Days:`);
  expect(results.getByRole('link')).toHaveTextContent('Driver Days');
});
