import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isCountedTicket, tonsOf } from '@lib/hauling/tickets';
import { sumBy } from '@lib/numbers/statistics';

export class LocatorTicket extends lightCopy(
  'jobs-locator',
  'material-transaction',
  ['transactionAt', 'status', 'isVoided', 'cycleMinutes'],
  {
    trip: belongsTo('trip', { inverse: 'materialTransactions', sync: true }),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
  },
) {
  get at(): Date | null | undefined {
    return this.transactionAt;
  }

  @cached get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }

  get isQuantifiable(): boolean {
    const isHandedIn = this.status === 'accepted' || this.status === 'submitted';

    return isHandedIn && isCountedTicket(this) && this.tons !== 0;
  }

  /** The tons that the plan had received after this load. */
  @cached get tonsTotal(): number | undefined {
    const tickets = this.trip?.tenderJobScheduleShift?.jobProductionPlan?.materialTransactions;

    return tickets && sumBy(tickets.slice(0, tickets.indexOf(this) + 1), 'tons');
  }
}

export class LocatorQuantity extends lightCopy(
  'jobs-locator',
  'material-unit-of-measure-quantity',
  ['quantity'],
  { unitOfMeasure: belongsTo('unit-of-measure', { sync: true }) },
) {}

export class LocatorTrip extends lightCopy('jobs-locator', 'trip', [], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'trips', sync: true }),
  origin: belongsTo(['job-site', 'material-site'], { sync: true }),
  destination: belongsTo(['job-site', 'material-site'], { sync: true }),
  materialTransactions: hasMany('material-transaction', { inverse: 'trip', sync: true }),
}) {}
