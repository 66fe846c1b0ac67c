import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('what the plans are to produce shows although its prices cannot be loaded, which do not pass for $0', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/projects/1/revenue-item-checksum',
    prepare: ({ faults }) => faults.add({ path: '/v1/project-estimate-sets', status: 500 }),
  });
  await screen.findByText('The prices could not be loaded');
  const table = await screen.findByRole('table', { name: 'Plan revenue' });
  expect(table).toHaveTextContent('tons');
  expect(table).not.toHaveTextContent('$');

  demo.faults.clear();
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(table).toHaveTextContent('$'));
});
