import { waitFor } from '@testing-library/react';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { SiteEventsFetcher } from './site-events-fetcher';

test('two loads that are asked together go one after the other', async () => {
  const { app, demo } = await startServices();
  const fetcher = app.use(SiteEventsFetcher);
  const release = demo.faults.hold({ path: '/v1/site-events' });
  const asked = () => demo.requests.map(({ address }) => decodeURIComponent(address));

  const loads = [
    fetcher.fetchTask.perform({ id: '1' }),
    fetcher.fetchTask.perform({ id: '2' }, ['material-transaction']),
  ];
  await waitFor(() => expect(asked()).toHaveLength(1));
  expect(fetcher.isLoading).toBe(true);
  expect(fetcher.updatedAt).toBeNull();

  release();
  await Promise.all(loads);
  expect(asked()[1]).toContain(
    'include=tender-job-schedule-shift,broker,trucker,event-site,material-transaction',
  );
});
