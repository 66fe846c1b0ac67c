import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PLANS = '/browse/branches/1/job-production-plans';

test('a search that failed does not claim to have found nothing', async () => {
  await startApp({
    at: `${PLANS}?jobNameOrNumber=zinnia`,
    prepare: ({ faults }) => faults.add({ path: '/v1/job-production-plans', status: 422, detail: 'Refused' }),
  });

  await screen.findByText('Refused');
  expect(screen.queryByText(/plans found/)).toBeNull();
});
