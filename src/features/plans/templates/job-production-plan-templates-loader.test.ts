import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { JobProductionPlanTemplatesLoader } from './job-production-plan-templates-loader';

test("an organization's templates are asked for once, or again after a failure", async () => {
  const { app, demo } = await startServices();
  const loader = app.use(JobProductionPlanTemplatesLoader);
  const fetchFor = (id: string) => loader.fetchTemplatesForOrganization.perform('customer', id);
  const templateCount = demo.db.where('job-production-plans', {
    'is-template': true,
    customer: demo.db.get('customers', 1),
  }).length;

  demo.faults.add({ path: '/v1/job-production-plans', status: 422, detail: 'Refused', times: 1 });
  await expect(fetchFor('1')).rejects.toThrow('Refused');
  await fetchFor('2');

  const requestCount = demo.requests.length;
  const results = await Promise.all([fetchFor('1'), fetchFor('1')]);

  expect(templateCount).toBeGreaterThan(0);
  expect(results.map((templates) => templates.length)).toEqual([templateCount, templateCount]);
  expect(demo.requests).toHaveLength(requestCount + 1);
});
