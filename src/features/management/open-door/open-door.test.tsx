import { screen } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const LIST = '/browse/branches/1/truckers/1/open-door-issues';

test('a draft is its reporter’s to change until it is reported, and a refused report leaves it a draft', async () => {
  const { user, demo, visit, router } = await startApp({ as: 'trucker', at: `${LIST}/new` });
  await user.click(await screen.findByRole('button', { name: 'Report' }));
  await screen.findAllByText(/Please fill out this field/);

  await user.type(screen.getByRole('textbox', { name: /Description/ }), 'Dark yard');
  await user.click(screen.getByRole('checkbox', { name: /still writing/ }));
  await user.click(screen.getByRole('button', { name: 'Save Draft' }));
  await screen.findByRole('link', { name: /Dark yard/ });

  const id = demo.db.all('open-door-issues').at(-1)?.id;
  await visit(`/browse/open-door-issues/${id}`);
  await expect
    .poll(() => router.current?.name)
    .toBe('browse.branches.show.truckers.show.open-door-issues.show');

  demo.faults.add({
    method: 'PATCH',
    path: `/v1/open-door-issues/${id}`,
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await user.click(await screen.findByRole('button', { name: 'Report' }));
  await screen.findByText(/Not now/);

  await user.click(await screen.findByRole('button', { name: 'Report' }));
  await screen.findByText('Status changed successfully');
  expect(screen.queryByRole('button', { name: 'Edit' })).toBeNull();

  await user.click(screen.getByRole('combobox', { name: 'Status' }));
  await screen.findByRole('option', { name: 'Reported' });
  expect(screen.queryByRole('option', { name: 'Editing' })).toBeNull();

  // The change is saved although the user leaves at once.
  await user.click(screen.getByRole('option', { name: 'Investigating' }));
  await visit('/browse');
  await expect.poll(() => demo.db.all('open-door-issues').at(-1)?.text('status')).toBe('investigating');
});

test.each([
  ['trucker', 'truckers/1', 'Dale Kowalczyk'],
  ['admin', 'customers/1', 'Gail Escobedo'],
] as const)('the %s adds a member to the team of %s', async (as, company, name) => {
  const at = `/browse/branches/1/${company}/open-door-issues?selectedView=team`;
  const { user } = await startApp({ as, at });

  await screen.findByText('Add a team member');
  await pickOption(user, 'Add a team member', new RegExp(name));
  await expect.poll(() => screen.getByRole('list', { name: 'Open Door Team' }).textContent).toContain(name);
});
