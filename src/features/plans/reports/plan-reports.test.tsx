import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const HOME = '/browse/branches/1/customers/1';

test("cancellations are listed by the plan's day and summed up as chosen", async () => {
  const { user } = await startApp({
    at: `${HOME}/cancellations-report?startDate=2019-01-01&endDate=2020-12-31`,
    prepare({ db }) {
      for (const [name, day] of [
        ['April Job', '2020-04-01'],
        ['Old Job', '2019-03-05'],
        ['March Job', '2020-03-02'],
        ['Later Job', '2021-01-01'],
      ]) {
        const plan = addPlan(db.get('job-sites', 1), { 'job-name': name, 'start-on': day });
        db.add('job-production-plan-status-changes', { 'job-production-plan': plan, status: 'cancelled' });
      }
    },
  });

  const links = await screen.findAllByRole('link', { name: / Job$/ });
  expect(links.map((link) => link.textContent)).toEqual(['Old Job', 'March Job', 'April Job']);

  await user.click(screen.getByRole('radio', { name: 'Month' }));
  expect(await screen.findByRole('progressbar', { name: 'March 2020' })).toHaveAttribute(
    'aria-valuenow',
    '1',
  );
});

test('old incident addresses lead to the present ones', async () => {
  const { router, demo, visit } = await startApp({
    at: `${HOME}/production-incidents?start-on=2020-01-01`,
  });
  await waitFor(() => expect(router.current?.path).toBe(`${HOME}/management/incidents`));

  const { id } = demo.db.add('production-incidents', { 'job-production-plan': 1 });
  await visit(`${HOME}/production-incidents/${id}`);
  await waitFor(() =>
    expect(router.current?.path).toMatch(
      new RegExp(`/job-production-plans/1/(production-)?incidents/${id}$`),
    ),
  );
});
