import { screen } from '@testing-library/react';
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
