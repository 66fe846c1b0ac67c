import { tracked } from '@core/reactive/tracked';
import { belongsTo, meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { type ShiftSortMode, sortShifts } from '@lib/hauling/sort-shifts';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { isPendingAllocation, visibleShortfalls } from '@records/driver-days/shortfall-groups';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { workedMinutes } from '@records/time-sheets/worked-minutes';
import { TractorReading } from '@records/vehicles/tractor-reading';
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
  'latestStartAt',
  'isManaged',
  'orderedShiftIds',
  'newShiftIds',
  'parkingSiteStartAt',
  'isCustomerAmountConstraintEnabled',
  'isBrokerAmountConstraintEnabled',
  'preTripMinutes',
  'explicitPreTripMinutes',
  'calculatedMobilizationBeforeMinutes',
  'explicitMobilizationBeforeMinutes',
  'odometerStartValue',
  'odometerEndValue',
  'odometerDistance',
  'odometerUnitOfMeasure',
  'odometerUnitOfMeasureExplicit',
  'trips',
  'odometerReadings',
  'fuelConsumptionReadings',
]) {
  /** What decides the order of the shifts: their first tickets, their time cards, or only the plan. */
  @tracked accessor shiftSortPriority: ShiftSortMode = 'transaction';

  get earliestStartAtDay(): Day | undefined {
    return this.earliestStartAt ? dayOf(this.earliestStartAt, zoneOf(this)) : undefined;
  }

  get sortedShifts(): IndexShift[] {
    return sortShifts(this.tenderJobScheduleShifts, this.shiftSortPriority);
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
    'cancelledAt',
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
  'serviceTypeUnitOfMeasureQuantities',
  'timeCardStatusChanges',
]) {
  get endAtDate(): Date | null {
    return endAtDateOf(this);
  }
}

/** The light copy of a day's time sheet. */
export class IndexTimeSheet extends lightCopy(FOLDER, 'time-sheet', [
  'status',
  'startAt',
  'endAt',
  'breakMinutes',
  'productivePct',
]) {
  get durationMinutes(): number {
    return workedMinutes(this);
  }

  get productiveMinutes(): number {
    return this.durationMinutes * (this.productivePct ?? 0);
  }
}

export class IndexInvoice extends lightCopy(FOLDER, 'invoice', ['status']) {}

export class IndexBrokerInvoice extends lightCopy(
  FOLDER,
  'broker-invoice',
  [],
  {},
  { extends: IndexInvoice },
) {}

export class IndexTruckerInvoice extends lightCopy(
  FOLDER,
  'trucker-invoice',
  [],
  {},
  { extends: IndexInvoice },
) {}

export class IndexTrip extends lightCopy(FOLDER, 'trip', ['origin', 'destination']) {
  /** The end of the trip that is a plant. */
  get materialSite(): RecordOf<'driver-day.index.material-site'> | null {
    return (
      compact([this.origin, this.destination]).find((site) => site.isA('driver-day.index.material-site')) ??
      null
    );
  }
}

const READING = ['driverDay', 'unitOfMeasure', 'tractor'] as const;
const OF_READING = { extends: TractorReading };

export class IndexOdometerReading extends lightCopy(
  FOLDER,
  'tractor-odometer-reading',
  READING,
  {},
  OF_READING,
) {}

export class IndexFuelReading extends lightCopy(
  FOLDER,
  'tractor-fuel-consumption-reading',
  READING,
  {},
  OF_READING,
) {}

export class IndexPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'jobNumber',
  'isPrevailingWage',
  'jobSite',
  'customer',
  'businessUnit',
]) {}

export class IndexOrganization extends lightCopy(FOLDER, 'organization', [], {}, { abstract: true }) {}

const OF_ORGANIZATION = { extends: IndexOrganization };

export class IndexCustomer extends lightCopy(FOLDER, 'customer', ['companyName'], {}, OF_ORGANIZATION) {}
export class IndexBroker extends lightCopy(FOLDER, 'broker', [], {}, OF_ORGANIZATION) {}
export class IndexTrucker extends lightCopy(FOLDER, 'trucker', ['companyName'], {}, OF_ORGANIZATION) {}

export class IndexTender extends lightCopy(
  FOLDER,
  'tender',
  ['status'],
  { buyer: belongsTo('organization', { polymorphic: true, sync: true }) },
  { polymorphicTypes: ['driver-day.index.broker-tender', 'driver-day.index.customer-tender'] },
) {}

const OF_TENDER = { extends: IndexTender };

export class IndexBrokerTender extends lightCopy(FOLDER, 'broker-tender', [], {}, OF_TENDER) {}
export class IndexCustomerTender extends lightCopy(FOLDER, 'customer-tender', [], {}, OF_TENDER) {}

export class IndexIncident extends lightCopy(
  FOLDER,
  'incident',
  ['status', 'kind', 'startAt', 'endAt', 'timeZoneId', 'createdAt', 'description', 'headline'],
  {},
  {
    keepsFirstType: true,
    polymorphicTypes: [
      'driver-day.index.administrative-incident',
      'driver-day.index.efficiency-incident',
      'driver-day.index.liability-incident',
      'driver-day.index.production-incident',
      'driver-day.index.safety-incident',
    ],
  },
) {}

const OF_INCIDENT = { extends: IndexIncident };

export class IndexAdministrativeIncident extends lightCopy(
  FOLDER,
  'administrative-incident',
  [],
  {},
  OF_INCIDENT,
) {}
export class IndexEfficiencyIncident extends lightCopy(FOLDER, 'efficiency-incident', [], {}, OF_INCIDENT) {}
export class IndexSafetyIncident extends lightCopy(FOLDER, 'safety-incident', [], {}, OF_INCIDENT) {}

export class IndexLiabilityIncident extends lightCopy(
  FOLDER,
  'liability-incident',
  ['netImpactMinutes', 'netImpactDollars', 'isDownTime'],
  {},
  OF_INCIDENT,
) {}

export class IndexProductionIncident extends lightCopy(
  FOLDER,
  'production-incident',
  ['netImpactMinutes', 'isDownTime'],
  {},
  OF_INCIDENT,
) {}

export class IndexTrailer extends lightCopy(FOLDER, 'trailer', ['number']) {}
export class IndexTractor extends lightCopy(FOLDER, 'tractor', [
  'number',
  'parkingAddress',
  'parkingAddressFormatted',
  'parkingAddressLatitude',
  'parkingAddressLongitude',
]) {}

export class IndexParkingSite extends lightCopy(FOLDER, 'parking-site', [
  'name',
  'address',
  'addressFormatted',
  'addressLatitude',
  'addressLongitude',
]) {
  get isParkingSite(): boolean {
    return true;
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'job-schedule-shift': [
    'startAt',
    'endAt',
    'acceptedCustomerTenderJobScheduleShift',
    'customer',
    'job',
    'startSite',
    'tenderJobScheduleShifts',
  ],
  job: ['jobProductionPlan', 'materialSites', 'jobSite'],
  'business-unit': ['companyName'],
  user: ['name'],
  'trailer-classification': ['name'],
  'job-site': ['name', 'addressLatitude', 'addressLongitude'],
  'material-site': ['name', 'addressLatitude', 'addressLongitude'],
  'service-event': ['kind', 'occurredAt', 'tenderJobScheduleShift'],
  'time-card-status-change': ['changedBy', 'timeCard', 'changedAt', 'comment', 'status'],
  'unit-of-measure': ['name'],
});
