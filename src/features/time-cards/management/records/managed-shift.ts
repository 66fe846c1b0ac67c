import { tracked } from '@core/reactive/tracked';
import { belongsTo, hasMany, meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { ResourceData } from '@core/store/resource-data';
import type { LoadContext } from '@data/codec/load-hooks';
import { lightCopies, lightCopy } from '@data/records/record';
import { sortByDate } from '@lib/dates/compare-dates';
import { sortShifts } from '@lib/hauling/sort-shifts';
import { acceptedLoads, isCountedTicket } from '@lib/hauling/tickets';
import { toNumber } from '@lib/numbers/parse-number';
import { compact } from '@lib/values/presence';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { impliedEndAt, impliedStartAt } from '@records/shifts/implied-times';
import type { TenderShiftMeta } from '@records/shifts/tender-shift-meta';

const FOLDER = 'job-production-plan.time-card-management';

export class ManagedShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId', 'cancelledAt', 'impliedTimeCardStartAt'],
  {
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'acceptedBrokerTenderJobScheduleShifts',
      clientOnly: true,
      sync: true,
    }),
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    acceptedTrucker: belongsTo('trucker', { sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
    tractor: belongsTo('tractor', { sync: true }),
    truckerShiftSet: belongsTo('trucker-shift-set', { inverse: 'tenderJobScheduleShifts', sync: true }),
    materialTransactions: hasMany('material-transaction', { sync: true }),
    timeCards: hasMany('time-card', { sync: true }),
    timeCardPreApproval: belongsTo('time-card-pre-approval', { sync: true }),
    meta: meta<TenderShiftMeta>(),
  },
) {
  /** Whether the trucker had accepted the shift, but no longer has it. The store still has such a shift. */
  @tracked accessor isNoLongerAccepted = false;

  /**
   * Adds a shift to its plan only if the plan's shifts were asked for. A shift that was loaded with a driver's day has too few
   * fields to show.
   */
  static override afterLoad({ relationships }: ResourceData, { find, isPrimary }: LoadContext): void {
    if (!isPrimary || relationships.jobScheduleShift === undefined) return;

    const job = find(find(relationships.jobScheduleShift)?.relationships.job);
    const link = job?.relationships.jobProductionPlan;
    relationships.jobProductionPlan = find(link) ? link : null;
  }

  get timeCard(): RecordOf<`${typeof FOLDER}.time-card`> | undefined {
    return this.timeCards[0];
  }

  /** The times of the tickets that count, earliest first. */
  get loadTimes(): Date[] {
    const counted = this.materialTransactions.filter(isCountedTicket);

    return compact(sortByDate(counted, 'transactionAt').map(({ transactionAt }) => transactionAt));
  }

  /** Counts accepted tickets only. `tons` is the sum of the same tickets. */
  get acceptedLoadCount(): number {
    return acceptedLoads(this.materialTransactions).length;
  }

  get tons(): number | null {
    return toNumber(this.meta.total_accepted_tons);
  }

  get impliedStartAt(): Date | null {
    return impliedStartAt(this);
  }

  get impliedEndAt(): Date | null {
    return impliedEndAt(this);
  }

  get otherShiftsOfDay(): ManagedShift[] {
    return this.truckerShiftSet?.sortedShifts.filter((other) => other !== this) ?? [];
  }

  /** Whether the shift's card overlaps with another card of the driver's day. */
  get hasOverlap(): boolean {
    const { startAt, endAtDate: endAt } = this.timeCard ?? {};
    if (!startAt || !endAt) return false;

    return this.otherShiftsOfDay.some(
      ({ timeCard: other }) =>
        other?.startAt && other.endAtDate && other.startAt < endAt && startAt < other.endAtDate,
    );
  }

  /** The status of the card. Also says if there is none yet, or if it is invoiced. */
  get stage(): string {
    const card = this.timeCard;
    if (!card) return this.timeCardPreApproval ? 'pre-approved' : 'no-status';

    return standingInvoices(card.invoices).length > 0 ? 'invoiced' : (card.status ?? 'editing');
  }
}

export class ManagedPlannedShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['startAt', 'expectedMaterialTransactionCount', 'expectedMaterialTransactionTons'],
  {
    job: belongsTo('job', { sync: true }),
    acceptedCustomerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', {
      inverse: 'jobScheduleShift',
      sync: true,
    }),
  },
  { is: ['has-shift-progress'], ignoreFields: ['tenderJobScheduleShifts'] },
) {}

export class ManagedTender extends lightCopy(FOLDER, 'tender') {}

export class ManagedBrokerTender extends lightCopy(
  FOLDER,
  'broker-tender',
  [],
  {},
  { extends: ManagedTender },
) {}

export class ManagedCustomerTender extends lightCopy(
  FOLDER,
  'customer-tender',
  [],
  {},
  { extends: ManagedTender },
) {}

export class ManagedDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', ['startOn'], {
  driver: belongsTo('user'),
  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { inverse: 'truckerShiftSet', sync: true }),
}) {
  get sortedShifts(): ManagedShift[] {
    return sortShifts(
      this.tenderJobScheduleShifts.filter(({ cancelledAt }) => !cancelledAt),
      'transaction',
    );
  }
}

export class ManagedUser extends lightCopy(
  FOLDER,
  'user',
  ['name', 'hasDevice'],
  {},
  { is: ['has-driver-facts', 'material-transaction-source'] },
) {}

export class ManagedTicket extends lightCopy(
  FOLDER,
  'material-transaction',
  ['status', 'isVoided', 'transactionAt'],
  {
    materialSite: belongsTo('material-site', { sync: true }),
    source: belongsTo('material-transaction-source', { polymorphic: true, sync: true }),
  },
  { ignoreFields: ['materialSite', 'source'] },
) {}

export class ManagedRawTicket extends lightCopy(
  FOLDER,
  'raw-material-transaction',
  [],
  {},
  { is: ['material-transaction-source'] },
) {}

export class ManagedReportDispatch extends lightCopy(
  FOLDER,
  'ticket-report-dispatch',
  [],
  {},
  { is: ['material-transaction-source'] },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  trucker: ['companyName'],
  trailer: ['number'],
  tractor: ['number'],
  'material-site': [],
  'service-event': ['kind', 'occurredAt', 'createdAt', 'createdBy'],
  'time-card-pre-approval': ['explicitStartAt', 'explicitEndAt'],
});
