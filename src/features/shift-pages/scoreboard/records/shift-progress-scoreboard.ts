import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { acceptedLoads, tonsOf } from '@lib/hauling/tickets';

const BOARD = 'shift-progress-scoreboard';

/** The statuses of a time card, in the order in which the scoreboard sorts them. */
const SETTLING_ORDER = ['editing', 'rejected', 'submitted', 'approved'];

/** The light copy behind a row of the scoreboard. */
export class ScoreboardShift extends lightCopy(
  BOARD,
  'job-schedule-shift',
  [
    'startAt',
    'timeZoneId',
    'isManaged',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
    'meta',
  ],
  {
    customer: belongsTo('customer', { sync: true }),
    acceptedTrucker: belongsTo('trucker', { sync: true }),
    acceptedTrailer: belongsTo('trailer', { sync: true }),
    acceptedDriver: belongsTo('user', { sync: true }),
    acceptedBrokerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
    job: belongsTo('job', { sync: true }),
  },
) {
  get jobProductionPlan(): ScoreboardPlan | null {
    return this.job?.jobProductionPlan ?? null;
  }

  /** Loaded separately from the shifts, so that a poll can ask only for changed tickets. */
  private get calculations() {
    const id = this.acceptedBrokerTenderJobScheduleShiftId;
    return id ? this.use(Store).peek('calculations.tender-job-schedule-shift', id) : undefined;
  }

  get acceptedLoads(): number {
    return (
      this.calculations?.loadCountAccepted ?? this.acceptedBrokerTenderJobScheduleShift?.acceptedLoads ?? 0
    );
  }

  get acceptedTons(): number {
    return this.calculations?.tons ?? this.acceptedBrokerTenderJobScheduleShift?.acceptedTons ?? 0;
  }

  get timeCardStatus(): string | null {
    return this.meta.time_card_status?.status ?? null;
  }

  get timeCardStatusSortOrder(): number {
    return SETTLING_ORDER.indexOf(this.timeCardStatus ?? '') + 1;
  }

  get isCompleted(): boolean {
    return this.timeCardStatus === 'submitted' || this.timeCardStatus === 'approved';
  }
}

export class ScoreboardWorkingShift extends lightCopy(BOARD, 'tender-job-schedule-shift', [], {
  materialTransactions: hasMany('material-transaction', { sync: true }),
}) {
  get acceptedMaterialTransactions(): ScoreboardTicket[] {
    return acceptedLoads(this.materialTransactions);
  }

  get acceptedLoads(): number {
    return this.acceptedMaterialTransactions.length;
  }

  get acceptedTons(): number {
    return tonsOf(
      this.acceptedMaterialTransactions.flatMap((ticket) => ticket.materialUnitOfMeasureQuantities),
    );
  }
}

export class ScoreboardTicket extends lightCopy(BOARD, 'material-transaction', ['status', 'isVoided'], {
  materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
}) {}

export class ScoreboardQuantity extends lightCopy(BOARD, 'material-unit-of-measure-quantity', ['quantity'], {
  unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
}) {}

export class ScoreboardJob extends lightCopy(BOARD, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class ScoreboardPlan extends lightCopy(BOARD, 'job-production-plan', ['jobName'], {
  businessUnit: belongsTo('business-unit', { sync: true }),
}) {}

export class ScoreboardCustomer extends lightCopy(BOARD, 'customer') {}

export const PlainCopies = lightCopies(BOARD, {
  'unit-of-measure': ['name'],
  'business-unit': ['companyName'],
  trucker: ['companyName'],
  trailer: ['number'],
  user: ['name'],
});
