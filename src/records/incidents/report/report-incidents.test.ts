import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { INCIDENT_REPORT_INCLUDES } from './report-query';

test.each([
  ['Broker|1', 'broker', 'browse.branches.show.management.incidents.show'],
  [
    'MaterialSite|1',
    'material-supplier',
    'browse.branches.show.material-suppliers.show.material-sites.show.incidents.show',
  ],
  [
    'JobProductionPlan|1',
    'customer',
    'browse.branches.show.customers.show.job-production-plans.show.incidents.show',
  ],
  ['Developer|1', 'developer', 'browse.incidents.show'],
])('an incident about %s belongs to a %s, and links to %s', async (subject, organizationType, to) => {
  const { store, demo } = await startServices();
  const customer = organizationType === 'customer' ? 1 : null;
  demo.db.add('safety-incidents', { id: 901, subject, broker: 1, customer, severity: 'high' });

  const [incident] = await store.query('incident.report.incident', {
    filter: { id: 901 },
    include: INCIDENT_REPORT_INCLUDES,
  });

  expect(incident?.isA('incident.report.safety-incident') && incident.severity).toBe('high');
  expect([incident?.organizationType, incident?.showLink.to]).toEqual([organizationType, to]);
  expect(incident?.subjectName).toBeTruthy();
});
