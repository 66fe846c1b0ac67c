import { belongsTo, boolean, hasMany, list } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { addMinutes } from '@lib/dates/instant';
import { isCountedTicket, tonsOf } from '@lib/hauling/tickets';
import type { Maybe } from '@lib/values/presence';
import { type WaitingSegment, waitingAround } from '../cycles/waiting';

export class MonitoredTicket extends lightCopy(
  'job-production-plan-monitoring',
  'material-transaction',
  ['status', 'ticketNumber', 'transactionAt', 'isVoided', 'cycleMinutes'],
  {
    explicitConfirmationOfMatchAccuracy: boolean,
    materialSiteWaitingSegments: list<WaitingSegment>({ readOnly: true }),
    jobSiteWaitingSegments: list<WaitingSegment>({ readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan', { sync: true, inverse: 'materialTransactions' }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
    trip: belongsTo('trip', { sync: true, inverse: 'materialTransactions' }),
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    jobProductionPlanMaterialType: belongsTo('job-production-plan-material-type', {
      sync: true,
      readOnly: true,
    }),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
  },
  { ignoreFields: ['trip'] },
) {
  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }

  get isCounted(): boolean {
    return !!this.transactionAt && isCountedTicket(this);
  }

  /** Whether the load goes to the job site, as asphalt does. Millings, for example, leave it. */
  get isSupply(): boolean {
    const segments = this.jobProductionPlan?.jobProductionPlanSegments;

    return (
      segments?.find(({ materialTypeId }) => materialTypeId === this.materialTypeId)?.startSiteKind !==
      'job_site'
    );
  }

  get loadAt(): Maybe<Date> {
    return this.isSupply ? this.transactionAt : this.jobSiteAt;
  }

  get unloadAt(): Maybe<Date> {
    return this.isSupply ? this.jobSiteAt : this.transactionAt;
  }

  /** When the truck was at the job site: half a cycle from the ticket, which is made at the material site. */
  private get jobSiteAt(): Maybe<Date> {
    const halfCycle = (this.jobProductionPlan?.cycleMinsAvg ?? 0) / 2;

    return this.transactionAt && addMinutes(this.transactionAt, this.isSupply ? halfCycle : -halfCycle);
  }

  get calculatedMaterialSiteWaitingSegments(): readonly WaitingSegment[] {
    if (this.materialSiteWaitingSegments.length > 0) return this.materialSiteWaitingSegments;

    return waitingAround(
      this.transactionAt,
      this.jobProductionPlan?.materialSiteWaitingMinutesMean,
      'material_site',
    );
  }

  get calculatedJobSiteWaitingSegments(): readonly WaitingSegment[] {
    if (this.jobSiteWaitingSegments.length > 0) return this.jobSiteWaitingSegments;

    return waitingAround(this.jobSiteAt, this.jobProductionPlan?.jobSiteWaitingMinutesMean, 'job_site');
  }
}

/** A ticket that counts for its plan. Such a ticket always has a time. */
export type CountedTicket = MonitoredTicket & { transactionAt: Date };

export class MonitoredQuantity extends lightCopy(
  'job-production-plan-monitoring',
  'material-unit-of-measure-quantity',
  ['quantity'],
  {
    unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
  },
) {}
