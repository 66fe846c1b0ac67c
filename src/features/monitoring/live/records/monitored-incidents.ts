import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class MonitoredIncident extends lightCopy(
  'job-production-plan-monitoring',
  'incident',
  ['status', 'kind', 'headline', 'description', 'startAt', 'endAt'],
  {
    jobProductionPlan: belongsTo('job-production-plan', { sync: true, inverse: 'incidents' }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true, inverse: 'incidents' }),
  },
  {
    keepsFirstType: true,
    polymorphicTypes: [
      'job-production-plan-monitoring.administrative-incident',
      'job-production-plan-monitoring.efficiency-incident',
      'job-production-plan-monitoring.liability-incident',
      'job-production-plan-monitoring.production-incident',
      'job-production-plan-monitoring.safety-incident',
    ],
  },
) {}

export class MonitoredAdministrativeIncident extends lightCopy(
  'job-production-plan-monitoring',
  'administrative-incident',
  [],
  {},
  { extends: MonitoredIncident },
) {}

export class MonitoredEfficiencyIncident extends lightCopy(
  'job-production-plan-monitoring',
  'efficiency-incident',
  [],
  {},
  { extends: MonitoredIncident },
) {}

export class MonitoredLiabilityIncident extends lightCopy(
  'job-production-plan-monitoring',
  'liability-incident',
  ['netImpactMinutes', 'netImpactDollars'],
  {},
  { extends: MonitoredIncident },
) {}

export class MonitoredProductionIncident extends lightCopy(
  'job-production-plan-monitoring',
  'production-incident',
  ['netImpactMinutes'],
  {},
  { extends: MonitoredIncident },
) {}

export class MonitoredSafetyIncident extends lightCopy(
  'job-production-plan-monitoring',
  'safety-incident',
  [],
  {},
  { extends: MonitoredIncident },
) {}
