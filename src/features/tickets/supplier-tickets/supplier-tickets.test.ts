import { waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a supplier’s tickets are asked for from the start of the first chosen day to the end of the last', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-transactions?transaction-at-min=2026-06-09&transaction-at-max=2026-06-10',
  });

  await waitFor(() =>
    expect(demo.requests.map(({ address }) => address)).toContainEqual(
      expect.stringMatching(
        /filter\[transaction-at-min\]=2026-06-09T05:00:00.000Z.*filter\[transaction-at-max\]=2026-06-11T04:59:59.999Z/,
      ),
    ),
  );
});
