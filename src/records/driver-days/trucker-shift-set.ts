import {
  belongsTo,
  boolean,
  dateTime,
  day,
  hasMany,
  json,
  list,
  meta,
  number,
  string,
} from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Verdict } from '@core/validation/rule';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { checkAttachableShift } from '../validators/driver-day-rules';
import {
  isPendingAllocation,
  type ShortfallCalculationDetails,
  type ShortfallGroup,
  visibleShortfalls,
} from './shortfall-groups';

export const TRUCKER_SHIFT_SET_INCLUDES = [
  'broker',
  'trucker',
  'driver',
  'tractor',
  'trailer',
  'trailer-classification',
  'time-sheet',
  'tender-job-schedule-shifts.time-cards',
  'tender-job-schedule-shifts.job-schedule-shift.job.job-production-plan',
];

/** The includes that the page of one driver day needs in addition. */
export const TRUCKER_SHIFT_SET_SHOW_INCLUDES = [
  'trips.origin',
  'trips.destination',
  'odometer-readings',
  'fuel-consumption-readings',
  'tender-job-schedule-shifts.time-card-pre-approval',
  'tender-job-schedule-shifts.time-cards.service-type-unit-of-measure-quantities',
];

/** A driver day: the shifts that one driver works for one trucker on one start date. */
export class TruckerShiftSet extends record(
  'trucker-shift-set',
  {
    startOn: day({ readOnly: true }),
    timeZoneId: string<Zone>({ readOnly: true }),
    earliestStartAt: dateTime({ readOnly: true }),
    latestStartAt: dateTime({ readOnly: true }),
    parkingSiteStartAt: dateTime({ readOnly: true }),
    isManaged: boolean({ readOnly: true }),
    canCurrentUserEdit: boolean({ readOnly: true }),
    orderedShiftIds: list<number>({ readOnly: true }),
    /** Save the ids of shifts here to add the shifts to the day. */
    newShiftIds: json<readonly (number | string)[]>(),
    isCustomerAmountConstraintEnabled: boolean,
    isBrokerAmountConstraintEnabled: boolean,

    preTripMinutes: number({ readOnly: true }),
    explicitPreTripMinutes: number,
    calculatedMobilizationBeforeMinutes: number({ readOnly: true }),
    explicitMobilizationBeforeMinutes: number,

    odometerStartValue: number,
    odometerEndValue: number,
    odometerDistance: number({ readOnly: true }),
    odometerUnitOfMeasure: string({ readOnly: true }),
    odometerUnitOfMeasureExplicit: string,

    broker: belongsTo('broker', { readOnly: true }),
    trucker: belongsTo('trucker', { readOnly: true }),
    driver: belongsTo('user', { readOnly: true }),
    tractor: belongsTo('tractor', { readOnly: true }),
    trailer: belongsTo('trailer', { readOnly: true }),
    trailerClassification: belongsTo('trailer-classification', { readOnly: true }),
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { readOnly: true }),
    trips: hasMany('trip', { readOnly: true }),
    odometerReadings: hasMany('tractor-odometer-reading', { readOnly: true }),
    fuelConsumptionReadings: hasMany('tractor-fuel-consumption-reading', { readOnly: true }),

    meta: meta<{ shortfall_calculation_details: ShortfallCalculationDetails }>(),
  },
  { is: ['time-sheet-able', 'commentable'] },
) {
  get timeCards(): RecordOf<'time-card'>[] {
    return this.tenderJobScheduleShifts.flatMap(({ timeCards }) => timeCards);
  }

  get customerShortfallCalculationDetails(): readonly ShortfallGroup[] {
    return visibleShortfalls(this, this.meta.shortfall_calculation_details).customer;
  }

  get brokerShortfallCalculationDetails(): readonly ShortfallGroup[] {
    return visibleShortfalls(this, this.meta.shortfall_calculation_details).broker;
  }

  get pendingShortfallGroups(): ShortfallGroup[] {
    return [...this.customerShortfallCalculationDetails, ...this.brokerShortfallCalculationDetails].filter(
      isPendingAllocation,
    );
  }

  /** Returns true if a shift may join the day, or else why not. Load the shift's driver first. */
  checkAttachable(shift: RecordOf<'tender-job-schedule-shift'>): Verdict {
    return checkAttachableShift(shift, this);
  }
}
