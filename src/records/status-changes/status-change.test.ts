import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

it.each([
  [' ', false],
  ['Approved implicitly by Paula Okafor', false],
  ['approved automatically', true],
  ['Wrong truck', true],
])('a change with the comment "%s" is notable: %s', async (comment, isNotable) => {
  const { store } = await startServices();

  expect(store.create('material-transaction-status-change', { comment }).isNotable).toBe(isNotable);
});
