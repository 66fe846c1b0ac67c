import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const OPTIONS = {
  'incident-types': ['Administrative', 'Efficiency', 'Liability', 'Production', 'Safety'],
  'kinds-by-type': {
    'administrative-incident': ['planning', 'quality', 'trucking'],
    'efficiency-incident': ['over_trucking'],
    'liability-incident': ['damage', 'theft', 'vandalism'],
    'production-incident': [
      'crew',
      'equipment',
      'job_site_condition',
      'planning',
      'plant',
      'traffic',
      'trucking',
      'weather',
    ],
    'safety-incident': ['accident', 'near_miss', 'overloading', 'unsafe_condition'],
  },
  'natures-by-type': {
    'liability-incident': ['personal', 'property'],
    'safety-incident': ['personal', 'property'],
  },
  severities: ['low', 'medium', 'high', 'catastrophic'],
  statuses: ['open', 'processing', 'parked', 'closed', 'abandoned'],
};

export const incidents = resource('incidents', {
  topMeta: () => OPTIONS,
  filters: { 'has-parent': (incident, { isTrue }) => Boolean(incident.one('parent')) === isTrue },
  dependents: ['incident-tag-incidents', 'root-causes'],
  onCreate: settleNewIncident,
  onUpdate: settleIncident,
});

const productionIncidentsOf = (row: Row) =>
  row.many('incidents').filter((incident) => incident.is('production-incidents'));

export const incidentsOfPlans = resource('job-production-plans', {
  computed: { 'production-incidents': productionIncidentsOf },
});

export const incidentsOfShifts = resource('tender-job-schedule-shifts', {
  computed: { 'production-incidents': productionIncidentsOf },
});

/** Assigns an incident without an assignee to the customer's default person for its kind. */
export function settleNewIncident(incident: Row): void {
  settleIncident(incident);

  const customer = incident.one('customer');
  const kind = incident.text('kind');
  if (!customer || !kind || incident.one('assignee')) return;

  const [rule] = incident.db.where('customer-incident-default-assignees', { customer, kind });
  if (rule) incident.set({ assignee: rule.one('default-assignee') });
}

/** Fills in the shift, plan and organizations that follow from the subject. */
export function settleIncident(incident: Row): void {
  const subject = incident.one('subject') ?? incident.one('job-production-plan');
  const subjectIf = (type: string) => (subject?.is(type) ? subject : undefined);

  const shift = subjectIf('tender-job-schedule-shifts') ?? incident.one('tender-job-schedule-shift');
  const plan =
    subjectIf('job-production-plans') ??
    shift?.one('job-schedule-shift.job-production-plan') ??
    incident.one('job-production-plan');
  const owner = plan?.one('customer') ?? subjectIf('material-sites')?.one('material-supplier') ?? subject;
  const broker = subjectIf('brokers') ?? (owner?.has('broker') ? owner.one('broker') : undefined);

  incident.set({
    subject,
    broker,
    customer: owner?.is('customers') ? owner : null,
    'tender-job-schedule-shift': shift,
    'job-production-plan': plan,
    'time-zone-id':
      plan?.text('time-zone-id') ||
      subjectIf('material-sites')?.text('address-time-zone-id') ||
      broker?.text('default-time-zone-id'),
  });
}
