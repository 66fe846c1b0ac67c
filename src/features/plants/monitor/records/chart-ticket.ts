import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isCountedTicket, tonsOf } from '@lib/hauling/tickets';
import type { Maybe } from '@lib/values/presence';
import type { ChartMaterialType } from './chart-references';

const CHART = 'material-site-monitoring.chart';
const SYNC = { sync: true } as const;

export class ChartTicket extends lightCopy(
  CHART,
  'material-transaction',
  ['transactionAt', 'status', 'isVoided', 'ticketNumber'],
  {
    jobProductionPlan: belongsTo('job-production-plan', { ...SYNC, inverse: 'materialTransactions' }),
    materialType: belongsTo('material-type', SYNC),
    materialSite: belongsTo('material-site', SYNC),
    trip: belongsTo('trip', SYNC),
    source: belongsTo(['raw-material-transaction', 'user', 'ticket-report-dispatch'], SYNC),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', SYNC),
  },
) {
  get isHauled(): boolean {
    return isCountedTicket(this);
  }

  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }

  /** Whether the load came from a job site and was dumped at the material site. */
  get isDumpType(): boolean {
    const origin = this.trip?.origin;

    return origin ? origin.isA('material-site-monitoring.chart.job-site') : !!this.rawData?.is_delivery;
  }

  /**
   * The ids of the material sites for which this load counts: its own site, and the site that owns the job site where it went.
   */
  get materialSiteIds(): (string | null)[] {
    const destination = this.trip?.destination;
    const isJobSite = destination?.isA('material-site-monitoring.chart.job-site');

    return [this.materialSiteId, isJobSite ? destination.materialSiteId : null];
  }

  /** The job number that was entered at the scale. It names the job of a ticket that belongs to no plan. */
  get rawJobNumber(): string {
    return this.rawData?.ticket_job_number ?? '';
  }

  get isOfUnplannedMaterialType(): boolean {
    const planned = this.jobProductionPlan?.materialTypes ?? [];

    return !planned.some(({ id }) => id === this.materialTypeId);
  }

  /** The material of the plan for which this ticket counts: its own material, or else one with the same base material. */
  get mostLikelyMatchingPlannedMaterialType(): Maybe<ChartMaterialType> {
    const type = this.materialType;
    if (!type || !this.isOfUnplannedMaterialType) return type;

    const base = type.baseQualifiedName;
    const match = this.jobProductionPlan?.materialTypes.find((planned) =>
      base ? planned.baseQualifiedName === base : planned.baseQualifiedName,
    );

    return match ?? type;
  }

  private get rawData() {
    const { source } = this;

    return source?.isA('material-site-monitoring.chart.raw-material-transaction')
      ? source.rawData
      : undefined;
  }
}

export class ChartQuantity extends lightCopy(CHART, 'material-unit-of-measure-quantity', ['quantity'], {
  unitOfMeasure: belongsTo('unit-of-measure', SYNC),
}) {}

export class ChartTrip extends lightCopy(CHART, 'trip', [], {
  origin: belongsTo(['job-site', 'material-site'], SYNC),
  destination: belongsTo(['job-site', 'material-site'], SYNC),
}) {}

export class ChartRawTicket extends lightCopy(CHART, 'raw-material-transaction', ['rawData']) {}

export class ChartTicketReport extends lightCopy(CHART, 'ticket-report-dispatch') {}
