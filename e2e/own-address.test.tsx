// Screens that are opened at their own address, before anything is known of the organization that they belong to.
import { waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const CUSTOMER = '/browse/branches/1/customers/1';

test.each([
  [`${CUSTOMER}/projects/1/today`, 'filter[start_on]='],
  [`${CUSTOMER}/job-overview`, 'filter[start-on-max]='],
  [`${CUSTOMER}/monitor/job-production-plan-monitoring`, 'filter[start-on]='],
  ['/browse/branches/1/material-suppliers/1/unmanaged-jobs-creator', 'filter[transaction-date]='],
])('after midnight in New York, %s ends up with the new day there', async (at, filter) => {
  const { demo, networkIdle } = await startApp({
    at,
    // In Chicago, whose clock holds where none is known, it is still the day before.
    now: new Date('2026-06-11T04:30:00Z'),
    prepare({ db }) {
      for (const type of ['brokers', 'customers', 'material-suppliers'])
        db.get(type, 1).set({ 'default-time-zone-id': 'America/New_York' });
    },
  });
  await networkIdle();

  const asked = () =>
    demo.requests.map(({ address }) => address).filter((address) => address.includes(filter));
  await waitFor(() => expect(asked().at(-1)).toContain(`${filter}2026-06-11`));
});
