import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the branches show once all have come, and not only those that the session has brought', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const release = demo.faults.hold({ path: 'sort=is-active,company-name' });
  await visit('/browse/branches');
  await screen.findByRole('heading', { name: 'Branches' });
  expect(screen.queryByRole('list', { name: 'Branches' })).toBeNull();

  release();
  await screen.findByRole('list', { name: 'Branches' });
});
