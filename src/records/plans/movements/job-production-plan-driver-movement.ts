import { cached } from '@core/reactive/cached';
import { belongsTo, boolean, dateTime, hasMany, list, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { inZone, wholeMinutesBetween } from '@lib/dates/instant';
import { medianWithoutZeros } from '@lib/numbers/statistics';

export type PositionRow = readonly (string | number | null)[];

/** A time during which a truck drives, or stands still. `start_at` and `end_at` are in UTC: "YYYY-MM-DD HH:mm:ss". */
export interface MovementSegment {
  readonly start_at: string;
  readonly end_at: string;
  readonly is_driving: boolean;
  readonly meters_travelled?: number | null;
  readonly site_kind?: string | null;
  readonly site_id?: number | string | null;
  readonly model_name?: string | null;
}

/** Save one to get the route of a driver during a shift. */
export class JobProductionPlanDriverMovement extends record(
  'job-production-plan-driver-movement',
  {
    bustCache: boolean({ default: false }),

    /** The column names of `relativeLocationValues`. */
    relativeLocationAttributes: list<string>({ readOnly: true }),
    relativeLocationValues: list<PositionRow>({ readOnly: true }),
    relativeLocationFragmentStartIndexes: list<number>({ readOnly: true }),
    segmentMovementFragments: list<{ segments: readonly MovementSegment[] }>({ readOnly: true }),
    minEventAt: dateTime({ readOnly: true }),
    maxEventAt: dateTime({ readOnly: true }),
    trackedMinutes: number({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),

    jobProductionPlan: belongsTo('job-production-plan'),
    driver: belongsTo('user'),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
    timeCard: belongsTo('time-card'),
    jobSite: belongsTo('job-site'),
    parkingSites: hasMany('parking-site'),
    materialSites: hasMany('material-site'),
    jobProductionPlanLocations: hasMany('job-production-plan-location'),
  },
  { isInquiry: true },
) {
  /** The column of `relativeLocationValues` with the time. Read it with `coerceDate`. */
  get atIndex(): number | undefined {
    const columns = this.relativeLocationAttributes;

    return columns.length > 0 ? columns.indexOf('at') : undefined;
  }

  @cached get relativeLocationFragmentValues(): PositionRow[][] {
    return this.relativeLocationFragmentStartIndexes.map((start, index, starts) =>
      this.relativeLocationValues.slice(start, starts[index + 1]),
    );
  }

  get isDrivingMedianMinutes(): number | undefined {
    return this.medianMinutes(true);
  }

  get isNotDrivingMedianMinutes(): number | undefined {
    return this.medianMinutes(false);
  }

  /** The yards where a trailer can be left. */
  get trailerParkingSites(): RecordOf<'parking-site'>[] {
    return this.parkingSites.filter(({ parkedType }) => parkedType === 'Trailer');
  }

  private medianMinutes(isDriving: boolean): number | undefined {
    const millis = (text: string) => inZone(text, 'utc').toMillis();
    const minutes = this.segmentMovementFragments
      .flatMap(({ segments }) => segments)
      .filter((segment) => segment.is_driving === isDriving)
      .map((segment) => wholeMinutesBetween(millis(segment.start_at), millis(segment.end_at)));

    return medianWithoutZeros(minutes);
  }
}
