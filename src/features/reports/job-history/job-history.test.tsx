import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const HISTORY = '/browse/branches/1/monitor/plans/job-history';

test("a branch's history opens on the past year, and the plan that is pointed at is a link", async () => {
  const { user, demo } = await startApp({ as: 'planner', at: HISTORY });
  const chart = await screen.findByRole('figure', { name: 'Planned and actual cycle times and rates' });

  expect(demo.db.all('job-production-plan-summaries').at(-1)?.text('start-on')).toBe('2025-06-10');
  expect(within(chart).queryByRole('link')).toBeNull();

  await user.hover(chart.querySelector('path[fill-opacity]') ?? chart);
  await within(chart).findByRole('link', { name: /^Open #\d+/ });
});

test('working out the balances can be stopped', async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: HISTORY });
  const calculators = 'job-production-plan-supply-demand-balance-calculators';
  const release = demo.faults.hold({ method: 'POST', path: `/v1/${calculators}` });

  await user.click(await screen.findByRole('button', { name: 'Work Out' }));
  await screen.findByText(/^0 of \d+$/);
  await user.click(screen.getByRole('button', { name: 'Stop' }));
  release();
  await networkIdle();

  screen.getByRole('button', { name: 'Work Out' });
  expect(demo.db.all(calculators).length).toBeLessThanOrEqual(1);
});

test('a typed "1,500" bounds the tons, and "80%" the production rate', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: `${HISTORY}?minPlannedTons=1,500&minProductionRatePct=80%25`,
  });
  await screen.findByRole('heading', { name: 'Job History' });

  await waitFor(() =>
    expect(demo.db.all('job-production-plan-summaries').at(-1)?.get('filters')).toMatchObject({
      min_planned_tons: 1500,
      min_production_rate_pct: 0.8,
    }),
  );
});
