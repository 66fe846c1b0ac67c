import { cached } from '@core/reactive/cached';
import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { sortByDate } from '@lib/dates/compare-dates';
import { latLngOfSite } from '@platform/maps/geometry';
import { type Cycle, cyclesOf } from '../cycles/observed-cycles';
import { jobSiteTrail, type TrailPoint } from '../map/job-site-trail';
import type { MonitoredTicket } from './monitored-ticket';

export class MonitoredSegment extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan-segment',
  [
    'quantity',
    'plannedMinutes',
    'sequenceIndex',
    'startSiteKind',
    'selectedGoogleRoute',
    'plannedUnproductiveMinutesPerHour',
    'cycleTimeComparison',
    'meta',
  ],
  {
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    productionMeasurement: belongsTo('production-measurement', { sync: true }),
  },
) {
  /** The cycle minutes without the unproductive minutes of each hour. The server's value includes them. */
  get plannedProductiveCycleMinutes(): number {
    const productiveMinutes = 60 - (this.plannedUnproductiveMinutesPerHour ?? 0);

    return ((this.meta.net_productive_cycle_minutes ?? 0) * productiveMinutes) / 60;
  }
}

export class MonitoredMeasurement extends lightCopy(
  'job-production-plan-monitoring',
  'production-measurement',
  ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
) {}

export class MonitoredMaterial extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan-material-type',
  ['quantity', 'displayName'],
  {
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
  },
) {}

export class MonitoredPlanSite extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan-material-site',
  ['calculatedTravelMinutes'],
  {
    materialSite: belongsTo('material-site', { sync: true }),
  },
) {}

export class MonitoredDisplayUnit extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan-display-unit-of-measure',
  ['importance', 'importancePosition', 'jobProductionPlan'],
  { unitOfMeasure: belongsTo('unit-of-measure', { sync: true }) },
) {}

export class MonitoredBroadcast extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan-broadcast-message',
  ['message', 'createdAt', 'userIds', 'isHidden'],
  { createdBy: belongsTo('user', { sync: true }) },
) {}

export class MonitoredJobSiteTrail extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan-job-site-location-estimate',
  ['estimates'],
  {
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanJobSiteLocationEstimate',
      sync: true,
    }),
  },
  { ignoreFields: ['jobProductionPlan'] },
) {
  /** The trail of a job site that moves. It is empty unless the job site has an address. */
  @cached get coercedEstimates(): TrailPoint[] {
    const address = latLngOfSite(this.jobProductionPlan?.jobSite);

    return address ? jobSiteTrail(this.estimates, address) : [];
  }
}

export class MonitoredObservation extends lightCopy(
  'job-production-plan-monitoring',
  'driver-movement-observation',
  ['jobSiteMinutes', 'materialSiteMinutes', 'cyclesByMaterialSite'],
  {
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'driverMovementObservation',
      sync: true,
    }),
  },
  { ignoreFields: ['jobProductionPlan'] },
) {
  @cached get cycles(): Cycle[] {
    return cyclesOf(this);
  }

  /** The tickets with which the cycles end. */
  get materialTransactions(): MonitoredTicket[] {
    const ids = new Set(this.cycles.map(({ ticketId }) => ticketId));
    const tickets = this.jobProductionPlan?.materialTransactions.filter(({ id }) => ids.has(id));

    return sortByDate(tickets, 'transactionAt');
  }
}
