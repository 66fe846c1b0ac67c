import { belongsTo, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { sortShifts } from '@lib/hauling/sort-shifts';
import { uniqBy } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { isPendingAllocation, visibleShortfalls } from '@records/driver-days/shortfall-groups';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { zoneOf } from '@records/zones/zone-of';
import { type ShiftSummary, summarize } from '../shift-summaries';

const FOLDER = 'driver-day.index';
const INCLUDED = { sync: true } as const;

/** The meta keys that `shiftWarnings` needs. */
export const SHIFT_WARNING_KEYS =
  'ready_to_work,last_material_transaction_at,shift_implied_time_card_start_at,estimated_down_minutes';

export class IndexDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', [
  'startOn',
  'earliestStartAt',
  'timeZoneId',
  'canCurrentUserEdit',
  'tenderJobScheduleShifts',
  'trucker',
  'timeSheet',
  'driver',
  'trailer',
  'broker',
  'tractor',
  'trailerClassification',
  'meta',
]) {
  get earliestStartAtDay(): Day | undefined {
    return this.earliestStartAt ? dayOf(this.earliestStartAt, zoneOf(this)) : undefined;
  }

  get sortedShifts(): IndexShift[] {
    return sortShifts(this.tenderJobScheduleShifts);
  }

  /** Each pair of trailer and tractor, once. */
  get sortedEquipment(): { trailer: IndexTrailer | null; tractor: IndexTractor | null }[] {
    const pairs = this.sortedShifts.map(({ trailer, tractor }) => ({ trailer, tractor }));

    return uniqBy(pairs, ({ trailer, tractor }) => `${trailer?.id ?? ''}/${tractor?.id ?? ''}`);
  }

  get shiftSummaries(): ShiftSummary<IndexShift>[] {
    return summarize(this.sortedShifts);
  }

  get searchableString(): string {
    return [
      this.trailer?.number,
      this.trucker?.companyName,
      this.trailerClassification?.name,
      this.driver?.name,
      this.tractor?.number,
    ]
      .map((text) => text ?? '')
      .join(' ')
      .toLowerCase();
  }

  get hasOpenShortfall(): boolean {
    const { customer, broker } = visibleShortfalls(this, this.meta.shortfall_calculation_details);

    return [...customer, ...broker].some(isPendingAllocation);
  }
}

export class IndexShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  [
    'startAt',
    'timeZoneId',
    'isExpectingTimeCard',
    'trailer',
    'tractor',
    'tender',
    'sellerOperationsContact',
    'truckerShiftSet',
    'serviceEvents',
    'incidents',
    'timeCards',
  ],
  {
    jobScheduleShift: belongsTo('job-schedule-shift', INCLUDED),
    meta: meta<ShiftWarningMeta>(),
  },
) {
  get impliedStartAt(): Maybe<Date> {
    return this.serviceEvents.find(({ kind }) => kind === 'ready_to_work')?.occurredAt ?? this.startAt;
  }

  get downMinutes(): number {
    return sumBy(withoutAbandoned(this.incidents), ({ startAt, endAt }) =>
      startAt && endAt ? wholeMinutesBetween(startAt, endAt) : 0,
    );
  }

  get jobProductionPlan(): IndexPlan | null {
    return this.jobScheduleShift?.job?.jobProductionPlan ?? null;
  }

  get customer(): IndexCustomer | null {
    return this.jobScheduleShift?.customer ?? null;
  }
}

export interface ShiftWarningMeta {
  ready_to_work: unknown;
  last_material_transaction_at: string | null;
  shift_implied_time_card_start_at: string | null;
  estimated_down_minutes: number | null;
}

export class IndexTimeCard extends lightCopy(FOLDER, 'time-card', [
  'status',
  'startAt',
  'endAt',
  'addressTimeZoneId',
  'downMinutes',
  'totalHours',
  'ticketNumber',
  'invoices',
]) {
  get endAtDate(): Date | null {
    return endAtDateOf(this);
  }
}

export class IndexPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'jobNumber',
  'isPrevailingWage',
  'jobSite',
  'customer',
  'businessUnit',
]) {}

export class IndexCustomer extends lightCopy(FOLDER, 'customer', ['companyName']) {}
export class IndexBroker extends lightCopy(FOLDER, 'broker') {}
export class IndexTrailer extends lightCopy(FOLDER, 'trailer', ['number']) {}
export class IndexTractor extends lightCopy(FOLDER, 'tractor', ['number']) {}

export const PlainCopies = lightCopies(FOLDER, {
  'job-schedule-shift': [
    'startAt',
    'endAt',
    'acceptedCustomerTenderJobScheduleShift',
    'customer',
    'job',
    'startSite',
  ],
  incident: ['status', 'kind', 'startAt', 'endAt'],
  job: ['jobProductionPlan', 'materialSites', 'jobSite'],
  trucker: ['companyName'],
  'business-unit': ['companyName'],
  user: ['name'],
  'trailer-classification': ['name'],
  'job-site': ['name'],
  'material-site': ['name'],
  'parking-site': ['name'],
  'service-event': ['kind', 'occurredAt'],
  'time-sheet': ['status', 'startAt', 'endAt'],
});
