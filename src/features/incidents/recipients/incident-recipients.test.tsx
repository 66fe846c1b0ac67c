import { addMember, membersOf } from '@demo/domains/people/members';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { IncidentSubscribers } from './incident-subscribers';

const INCIDENTS = '/browse/branches/1/customers/1/management/incidents';

test('changing a subscription’s user keeps its kind', async () => {
  const { user, demo } = await startApp({ at: `${INCIDENTS}/subscriptions` });
  const [subscription] = demo.db.where('incident-subscriptions', { customer: 1 });
  const other = membersOf(demo.db.get('customers', 1)).find((each) => each !== subscription?.one('user'));

  await user.click(await screen.findByRole('button', { name: subscription?.one('user')?.text('name') }));
  await pickOption(user, /^User/, other?.text('name') ?? '');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await screen.findByText('Incident subscription saved successfully.');
  expect([subscription?.one('user')?.id, subscription?.text('kind')]).toEqual([other?.id, 'near_miss']);
});

test('a default assignee is set, stays when saved as it is, and goes when nobody is chosen', async () => {
  const { user, demo } = await startApp({ at: `${INCIDENTS}/default-assignees` });
  const [member] = membersOf(demo.db.get('customers', 1));
  const assigneeIds = () =>
    demo.db
      .where('customer-incident-default-assignees', { customer: 1, kind: 'theft' })
      .map((each) => each.one('default-assignee')?.id);

  await user.click(await screen.findByRole('button', { name: 'Edit Theft' }));
  await pickOption(user, 'Theft', member?.text('name') ?? '');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await user.click(await screen.findByRole('button', { name: 'Edit Theft' }));
  expect(assigneeIds()).toEqual([member?.id]);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await user.click(await screen.findByRole('button', { name: 'Edit Theft' }));
  expect(assigneeIds()).toEqual([member?.id]);

  screen.getByRole('combobox', { name: 'Theft' }).focus();
  await user.keyboard('{Delete}');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(assigneeIds()).toEqual([]));
});

test('somebody who joins the customer can be chosen as a default assignee at once', async () => {
  const { user, demo } = await startApp({ at: `${INCIDENTS}/default-assignees` });
  const edit = await screen.findByRole('button', { name: 'Edit Theft' });

  addMember(demo.db.get('customers', 1), demo.db.add('users', { name: 'Maria Lindqvist' }));
  await user.click(edit);
  await pickOption(user, 'Theft', 'Maria Lindqvist');
});

test('somebody subscribes to one incident, and a refused unsubscribe says so', async () => {
  const { user, demo, show } = await startPiece({
    prepare: ({ db }) => db.add('safety-incidents', { id: 901, customer: 1 }),
  });
  show(<IncidentSubscribers id="901" modelName="incident.report.safety-incident" />);
  const [member] = membersOf(demo.db.get('customers', 1));
  const count = () =>
    demo.db.where('incident-subscriptions', { user: member, incident: demo.db.get('incidents', 901) }).length;

  await pickOption(user, 'Subscribe somebody', new RegExp(member?.text('name') ?? ''));
  demo.faults.add({ method: 'DELETE', path: '/v1/incident-subscriptions', status: 422, times: 1 });
  await user.click(await screen.findByRole('button', { name: 'Unsubscribe' }));
  await screen.findByText('Problem deleting incident subscription.');
  expect(count()).toBe(1);

  await user.click(screen.getByRole('button', { name: 'Unsubscribe' }));
  await waitFor(() => expect(count()).toBe(0));
});

test('whoever would end a subscription to all incidents from one of them is asked first', async () => {
  const { user, demo, show } = await startPiece({
    prepare({ db }) {
      db.add('safety-incidents', { id: 901, customer: 2 });
      for (const each of db.all('incident-subscriptions')) each.remove();
      db.add('incident-subscriptions', { id: 901, customer: 2, user: 3 });
    },
  });
  show(<IncidentSubscribers id="901" modelName="safety-incident" />);

  await user.click(await screen.findByRole('button', { name: 'Unsubscribe' }));
  const question = within(await screen.findByRole('alertdialog'));
  expect(demo.db.all('incident-subscriptions')).toHaveLength(1);

  await user.click(question.getByRole('button', { name: 'Unsubscribe' }));
  await waitFor(() => expect(demo.db.all('incident-subscriptions')).toHaveLength(0));
});
