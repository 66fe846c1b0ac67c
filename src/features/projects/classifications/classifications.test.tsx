import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a branch adds its own beneath a shared classification, and edits only its own', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/project-cost-classifications',
  });

  await user.click(await screen.findByRole('button', { name: 'Add beneath Machine Costs' }));
  await user.type(await screen.findByRole('textbox', { name: /Name/ }), 'Crane');
  await user.click(screen.getByRole('button', { name: 'Create' }));

  expect(await screen.findByRole('button', { name: 'Edit Crane' })).toBeDefined();
  expect(screen.queryByRole('button', { name: 'Edit Machine Costs' })).toBeNull();
  const [crane] = demo.db.where('project-cost-classifications', { name: 'Crane' });
  expect([crane?.one('broker')?.id, crane?.one('parent')?.text('name')]).toEqual(['1', 'Machine Costs']);
});

test('an administrator gives a shared cost classification a default resource that all branches share', async () => {
  const { user, demo } = await startApp({
    at: '/browse/admin/project-cost-classifications',
    prepare: ({ db }) => db.add('project-resource-classifications', { name: 'Labor' }),
  });

  await user.click(await screen.findByRole('button', { name: 'Edit Machine Costs' }));
  await pickOption(user, 'Default resource', /^Labor/);
  await user.click(screen.getByRole('button', { name: 'Update' }));

  const [costs] = demo.db.where('project-cost-classifications', { name: 'Machine Costs' });
  await waitFor(() =>
    expect(costs?.one('default-project-resource-classification')?.text('name')).toBe('Labor'),
  );
});
