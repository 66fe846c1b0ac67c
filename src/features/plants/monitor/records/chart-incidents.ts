import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const CHART = 'material-site-monitoring.chart';
const SYNC = { sync: true } as const;

export class ChartIncidentRecord extends lightCopy(
  CHART,
  'incident',
  [
    'createdAt',
    'status',
    'headline',
    'description',
    'kind',
    'startAt',
    'endAt',
    'timeZoneId',
    'createdByBot',
  ],
  {
    subject: belongsTo(
      ['material-site', 'customer', 'broker', 'job-production-plan', 'tender-job-schedule-shift'],
      SYNC,
    ),
    createdBy: belongsTo('user', SYNC),
    jobProductionPlan: belongsTo('job-production-plan', { ...SYNC, inverse: 'incidents' }),
  },
  {
    keepsFirstType: true,
    polymorphicTypes: [
      'material-site-monitoring.chart.administrative-incident',
      'material-site-monitoring.chart.efficiency-incident',
      'material-site-monitoring.chart.liability-incident',
      'material-site-monitoring.chart.production-incident',
      'material-site-monitoring.chart.safety-incident',
    ],
  },
) {}

const OF_INCIDENT = { extends: ChartIncidentRecord };

export class ChartAdministrativeIncident extends lightCopy(
  CHART,
  'administrative-incident',
  [],
  {},
  OF_INCIDENT,
) {}

export class ChartEfficiencyIncident extends lightCopy(CHART, 'efficiency-incident', [], {}, OF_INCIDENT) {}

export class ChartLiabilityIncident extends lightCopy(
  CHART,
  'liability-incident',
  ['netImpactMinutes', 'netImpactDollars'],
  {},
  OF_INCIDENT,
) {}

export class ChartProductionIncident extends lightCopy(
  CHART,
  'production-incident',
  ['netImpactMinutes'],
  {},
  OF_INCIDENT,
) {}

export class ChartSafetyIncident extends lightCopy(CHART, 'safety-incident', [], {}, OF_INCIDENT) {}

/** The shift of a truck that had an incident. */
export class ChartShift extends lightCopy(CHART, 'tender-job-schedule-shift') {}
