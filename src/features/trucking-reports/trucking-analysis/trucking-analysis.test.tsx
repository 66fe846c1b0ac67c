import { DEMO_USERS } from '@demo/demo-users';
import { addHistory } from '@demo/domains/reports/add-history';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const ANALYSIS = '/browse/branches/1/customers/1/monitor/trucking-analysis';

test('the months of two years are told apart, the earlier ones first', async () => {
  await startApp({
    as: 'planner',
    at: `${ANALYSIS}?refStartOn=2025-06-01&refEndOn=2026-06-09`,
    prepare: ({ db }) => addHistory(db),
  });
  const table = await screen.findByRole('table', { name: 'By Month' });
  const months = [...table.querySelectorAll('td:first-child')].map(({ textContent }) => textContent);

  expect(months.at(0)).toBe('June, 2025');
  expect(months).toContain('June, 2026');
});

test('only a customer’s managers see what its trucks cost', async () => {
  const { demo } = await startApp({
    as: 'customer',
    at: ANALYSIS,
    prepare({ db }) {
      for (const membership of db.where('customer-memberships', { user: DEMO_USERS.customer.id }))
        membership.set({ kind: 'operations' });
    },
  });
  const table = await screen.findByRole('table', { name: 'By Material' });

  expect(within(table).getByRole('columnheader', { name: /Surplus Since/ })).toBeVisible();
  expect(demo.db.all('job-production-plan-summaries')).not.toHaveLength(0);
  expect(screen.queryAllByText(/Spend|Opportunity/)).toEqual([]);
});

test('the other tables show although the materials could not be summed up', async () => {
  await startApp({
    as: 'planner',
    at: ANALYSIS,
    prepare({ faults }) {
      faults.add({
        method: 'POST',
        path: '/v1/job-production-plan-summaries',
        status: 422,
        detail: 'Too many materials',
        // The page asks for the materials last, after its six other tables.
        after: 6,
        times: 1,
      });
    },
  });

  await screen.findByText(/Too many materials/);
  for (const name of ['By Month', 'By Week', 'By Job Number', 'By Planner', 'By Project Manager'])
    expect(await screen.findByRole('table', { name })).toBeVisible();
  expect(screen.queryByRole('table', { name: 'By Material' })).toBeNull();
});
