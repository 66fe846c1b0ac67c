import { DEMO_USERS } from '@demo/demo-users';
import { addMember } from '@demo/domains/people/members';
import { startSession } from '@testing/start-session';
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
  ['Trucker|1', 'trucker', 'browse.branches.show.truckers.show.management.incidents.show'],
  ['MaterialSupplier|1', 'material-supplier', 'browse.branches.show.material-suppliers.show.incidents.show'],
])('an incident about %s belongs to a %s, and links to %s', async (subject, organizationType, to) => {
  const { store, demo } = await startSession({ as: 'planner' });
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

test.each([
  ['planner', 'truckers.show.shifts'],
  ['trucker', 'truckers.show.shifts'],
  ['customer', 'customers.show.job-production-plans'],
] as const)('for a %s, a shift’s incident lies under %s', async (as, parent) => {
  const { store, demo } = await startSession({ as });
  const shift = demo.db.all('tender-job-schedule-shifts').find((row) => row.one('accepted-trucker'));
  const plan = shift?.one('job-schedule-shift.job-production-plan');
  demo.db.add('safety-incidents', { id: 901, subject: shift, 'job-production-plan': plan, broker: 1 });

  const incident = await store.find('incident.report.incident', '901', { include: INCIDENT_REPORT_INCLUDES });
  expect(incident.showLink.to).toBe(`browse.branches.show.${parent}.show.incidents.show`);
});

test.each([
  ['trucker', 'Trucker|1', 'browse.branches.show.truckers.show.management'],
  ['supplier', 'MaterialSite|1', 'browse.branches.show.material-suppliers.show.material-sites.show'],
  // These users may not open the pages of the plan and of the plant.
  ['supplier', 'JobProductionPlan|1', 'browse'],
  ['customer', 'MaterialSite|1', 'browse'],
] as const)('for a %s, an incident about %s lies under %s', async (as, subject, parent) => {
  const { store, demo } = await startSession({ as });
  demo.db.add('safety-incidents', { id: 901, subject, broker: 1 });

  const incident = await store.find('incident.report.incident', '901', { include: INCIDENT_REPORT_INCLUDES });
  expect(incident.showLink.to).toBe(`${parent}.incidents.show`);
});

test('whoever is a customer and a trucker reads an incident of their own trucks on the trucker’s pages', async () => {
  const { store, demo } = await startSession({
    as: 'trucker',
    prepare: ({ db }) => addMember(db.get('customers', 2), db.get('users', DEMO_USERS.trucker.id)),
  });
  const shift = demo.db
    .all('tender-job-schedule-shifts')
    .find((row) => row.one('accepted-trucker')?.id === '1');
  const plan = shift?.one('job-schedule-shift.job-production-plan');
  const about = { subject: shift, 'tender-job-schedule-shift': shift, 'job-production-plan': plan };
  demo.db.add('safety-incidents', { id: 901, ...about, broker: 1 });

  const incident = await store.find('incident.report.incident', '901', { include: INCIDENT_REPORT_INCLUDES });
  expect(incident.showLink.to).toBe('browse.branches.show.truckers.show.shifts.show.incidents.show');
});
