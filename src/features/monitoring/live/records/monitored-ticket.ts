import { belongsTo, boolean, hasMany, list } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isCountedTicket, tonsOf } from '@lib/hauling/tickets';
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
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    jobProductionPlanMaterialType: belongsTo('job-production-plan-material-type', {
      sync: true,
      readOnly: true,
    }),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
  },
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

  get calculatedMaterialSiteWaitingSegments(): readonly WaitingSegment[] {
    if (this.materialSiteWaitingSegments.length > 0) return this.materialSiteWaitingSegments;

    return waitingAround(this.transactionAt, 0, this.jobProductionPlan?.materialSiteWaitingMinutesMean);
  }

  /**
   * When the truck waited at the job site. If that was not recorded, it is estimated half a cycle from the ticket, which is made
   * at the material site.
   */
  get calculatedJobSiteWaitingSegments(): readonly WaitingSegment[] {
    if (this.jobSiteWaitingSegments.length > 0) return this.jobSiteWaitingSegments;

    const plan = this.jobProductionPlan;
    const halfCycle = (plan?.cycleMinsAvg ?? 0) / 2;

    return waitingAround(
      this.transactionAt,
      this.isSupply ? halfCycle : -halfCycle,
      plan?.jobSiteWaitingMinutesMean,
    );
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
