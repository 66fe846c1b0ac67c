import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  [[[true], [true, 'Changed']], true],
  [[[true], [false, 'Invoiced']], false],
  [undefined, undefined],
] as const)('with the results %j, success is %j', async (results, expected) => {
  const { store } = await startServices();

  expect(store.create('process-time-card-time-changes', { results }).isSuccessful).toBe(expected);
});
