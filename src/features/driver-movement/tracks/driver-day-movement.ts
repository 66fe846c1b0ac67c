import { cached } from '@core/reactive/cached';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { earliest, latest } from '@lib/dates/compare-dates';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { latLngOfSite, milesBetween } from '@platform/maps/geometry';
import type { PositionRow } from '@records/plans/movements/job-production-plan-driver-movement';
import type { DriverMovementFetcher, ShiftMovement } from './driver-movement-fetcher';
import { type Recorded, type Sample, trackOf } from './track';

/** A movement of one shift or of a driver's whole day. The chart and the map can draw both. */
export type Movement = ShiftMovement | DriverDayMovement;

const distinct = <Item extends { id: string }>(items: readonly Maybe<Item>[]) => uniqBy(compact(items), 'id');

/** Joins the movements of a driver's shifts on one day. It changes when one of them is loaded again. */
export class DriverDayMovement implements Recorded {
  readonly relativeLocationAttributes = ['at', 'latitude', 'longitude', 'miles_from_job_site'];

  constructor(private readonly ofShifts: readonly ShiftMovement[]) {}

  /** Loads the movements of some shifts. `planIds` has the plan of each shift, in the same order. */
  static *load(
    fetcher: DriverMovementFetcher,
    driverId: Maybe<string>,
    shiftIds: readonly string[],
    planIds: readonly Maybe<string>[],
  ): Flow<DriverDayMovement> {
    const include = ['job-production-plan'];
    const fetching = shiftIds.map((shiftId, index) =>
      fetcher.fetchTask.perform({
        driverId,
        shiftId,
        planId: planIds[index],
        include,
        forceReload: fetcher.needsReload(shiftId),
      }),
    );

    return new DriverDayMovement(compact(yield* all(fetching)));
  }

  /** The movements, sorted by time. Movements without positions come last. */
  @cached get movements(): ShiftMovement[] {
    return sortBy(this.ofShifts, ({ minEventAt }) => minEventAt?.getTime() ?? Infinity);
  }

  get jobProductionPlans(): RecordOf<'job-production-plan'>[] {
    return distinct(this.movements.map(({ jobProductionPlan }) => jobProductionPlan));
  }

  /** The first job site of the day. All distances are measured from it. */
  get jobSite(): RecordOf<'job-site'> | undefined {
    return this.#allJobSites[0];
  }

  /** The other job sites of the day. */
  get jobSites(): RecordOf<'job-site'>[] {
    return this.#allJobSites.slice(1);
  }

  get materialSites(): RecordOf<'material-site'>[] {
    return distinct(this.movements.flatMap(({ materialSites }) => materialSites));
  }

  get minEventAt(): Date | undefined {
    return earliest(this.movements.map(({ minEventAt }) => minEventAt));
  }

  get maxEventAt(): Date | undefined {
    return latest(this.movements.map(({ maxEventAt }) => maxEventAt));
  }

  /** The positions of all shifts. If two shifts overlap, the positions of the earlier one count. */
  @cached get relativeLocationFragmentValues(): PositionRow[][] {
    const center = latLngOfSite(this.jobSite);
    const rowOf = (sample: Sample) => [
      sample.at.toISOString(),
      sample.lat,
      sample.lng,
      center ? milesBetween(center, sample) : sample.miles,
    ];

    return this.movements.flatMap((movement, index) => {
      const coveredUntil = latest(this.movements.slice(0, index).map(({ maxEventAt }) => maxEventAt));

      return trackOf(movement)
        .fragments.map((samples) => samples.filter(({ at }) => !coveredUntil || at > coveredUntil).map(rowOf))
        .filter((rows) => rows.length > 0);
    });
  }

  get segmentMovementFragments() {
    return this.movements.flatMap(({ segmentMovementFragments }) => segmentMovementFragments);
  }

  get #allJobSites(): RecordOf<'job-site'>[] {
    return distinct(this.movements.map(({ jobSite }) => jobSite));
  }
}
