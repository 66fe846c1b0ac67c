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

/** The movements that the chart and the map can draw. */
export type Movement = ShiftMovement | DriverDayMovement;

const distinct = <Item extends { id: string }>(items: readonly Maybe<Item>[]) => uniqBy(compact(items), 'id');

/** The movements of a day's shifts as one. It follows them when they are refreshed. */
export class DriverDayMovement implements Recorded {
  readonly relativeLocationAttributes = ['at', 'latitude', 'longitude', 'miles_from_job_site'];

  constructor(private readonly ofShifts: readonly ShiftMovement[]) {}

  /** `planIds` are those of the shifts, in their order. */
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

  /** In the order in which they were driven; those without positions come last. */
  @cached get movements(): ShiftMovement[] {
    return sortBy(this.ofShifts, ({ minEventAt }) => minEventAt?.getTime() ?? Infinity);
  }

  get jobProductionPlans(): RecordOf<'job-production-plan'>[] {
    return distinct(this.movements.map(({ jobProductionPlan }) => jobProductionPlan));
  }

  /** The day's first. All distances are measured from it. */
  get jobSite(): RecordOf<'job-site'> | undefined {
    return this.#allJobSites[0];
  }

  /** The others. */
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

  /** If the recordings of two shifts overlap, the earlier recording counts. */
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
