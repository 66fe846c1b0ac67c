import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the imports can be narrowed to a branch and to those with errors', async () => {
  const { demo } = await startApp({
    at: '/browse/admin/raw-material-transaction-import-results?broker=1&has-errors=true',
  });

  const rows = within(await screen.findByRole('list', { name: 'Imports' })).getAllByRole('listitem');
  const failed = demo.db.where('raw-material-transaction-import-results', { broker: 1, 'has-errors': true });
  expect(rows).toHaveLength(failed.length);
});
