import { cached } from '@core/reactive/cached';
import { Service } from '@core/services/service';
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { acceptedLoads, tonsOf } from '@lib/hauling/tickets';
import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';

// Light copies of tickets, with only the fields that boards need to add up the loads and tons of many shifts.

export class CalculationTicket extends lightCopy(
  'calculations',
  'material-transaction',
  ['status', 'transactionAt', 'timeZoneId', 'ticketNumber', 'isVoided'],
  {
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
    source: belongsTo('material-transaction-source', { polymorphic: true, sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
  },
) {
  get isAccepted(): boolean {
    return this.status === 'accepted';
  }

  get sortInFeedBy() {
    return 'transactionAt' as const;
  }

  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }
}

/** Groups the tickets by shift once. Otherwise, each shift on a board would search through all tickets. */
class TicketsByShift extends Service {
  @cached get unvoided() {
    const tickets = this.use(Store).peekAll('calculations.material-transaction');

    return groupToMap(
      tickets.filter(({ isVoided }) => !isVoided),
      ({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId,
    );
  }
}

export class CalculationShift extends lightCopy('calculations', 'tender-job-schedule-shift') {
  get allMaterialTransactions(): readonly CalculationTicket[] {
    return this.use(Store).peekAll('calculations.material-transaction');
  }

  get materialTransactions(): readonly CalculationTicket[] {
    return this.use(TicketsByShift).unvoided.get(this.id) ?? [];
  }

  get acceptedMaterialTransactions(): CalculationTicket[] {
    return acceptedLoads(this.materialTransactions);
  }

  @cached get loadCountAccepted(): number {
    return this.acceptedMaterialTransactions.length;
  }

  @cached get tons(): number {
    return sumBy(this.acceptedMaterialTransactions, 'tons');
  }
}

export class CalculationQuantity extends lightCopy('calculations', 'material-unit-of-measure-quantity', [
  'quantity',
  'unitOfMeasure',
]) {}

export class CalculationUnit extends lightCopy('calculations', 'unit-of-measure', ['name']) {}

const PLACE = ['name', 'addressLatitude', 'addressLongitude'] as const;

export class CalculationJobSite extends lightCopy(
  'calculations',
  'job-site',
  PLACE,
  {},
  { is: ['has-coordinates'] },
) {}

export class CalculationMaterialSite extends lightCopy(
  'calculations',
  'material-site',
  PLACE,
  {},
  { is: ['has-coordinates'] },
) {}

export class CalculationSource extends lightCopy(
  'calculations',
  'material-transaction-source',
  [],
  {},
  { abstract: true },
) {}

export class CalculationRawTicket extends lightCopy(
  'calculations',
  'raw-material-transaction',
  [],
  {},
  { extends: CalculationSource },
) {}

export class CalculationReportDispatch extends lightCopy(
  'calculations',
  'ticket-report-dispatch',
  [],
  {},
  { extends: CalculationSource },
) {}
