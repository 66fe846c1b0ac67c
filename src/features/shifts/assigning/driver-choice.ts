import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { sortBy } from '@lib/lists/sort-by';
import { DriversAndTrailersForTrucker } from '@records/option-lists/drivers-and-trailers-for-trucker';
import { TrailerOptions } from '@records/option-lists/vehicle-options';
import { SessionUser } from '@session/user/session-user';
import type { Shift } from '../frame/shift';
import { type Candidate, Choice, type Suggestion, usualPartners } from './choice';
import { engagementsOf, type FleetDay } from './engagements';
import { loadRecentDrivers } from './recent-drivers';

interface Options {
  truckerId: string | undefined;
  drivers: readonly RecordOf<'user'>[];
  classifications: readonly RecordOf<'trailer-classification'>[] | undefined;
  day: FleetDay<Shift>;
}

export class DriverChoice extends Choice<Options> {
  protected readonly ownField = 'sellerOperationsContactId';
  protected readonly partnerField = 'trailerId';
  protected override readonly saveQuery = { include: 'current-driver-assignment-acknowledgements' };

  protected *loadOptions(shift: Shift): Flow<Options> {
    const truckerId = (yield* shift.load('tender'))?.sellerId ?? undefined;

    const lists = yield* all({
      drivers: this.use(DriversAndTrailersForTrucker).driversForTrucker(truckerId).load(),
      classifications: this.loadClassifications(shift),
      day: spawn(this, () => this.loadDay(shift, truckerId)),
    });
    return { truckerId, ...lists };
  }

  /** These drivers only get a badge, so the list does not wait for them. */
  private readonly recentDriverIds = computedTask(
    this,
    () => this.props.shift,
    (shift): Flow<string[]> => orIfFailed(this.loadRecentDriverIds(shift), []),
  );

  private *loadRecentDriverIds(shift: Shift): Flow<string[]> {
    const planned = yield* shift.load('jobScheduleShift');
    const job = planned && (yield* planned.load('job'));
    const planId = job?.jobProductionPlanId;

    return planId ? ((yield* loadRecentDrivers(this, [planId])).get(planId) ?? []) : [];
  }

  /** A driver who refuses a shift is taken off it, and so looks free again. A badge warns the user. */
  private readonly refusals = computedTask(
    this,
    () => this.props.shift.id,
    (shiftId): Flow<RecordOf<'driver-assignment-refusal'>[]> =>
      orIfFailed(
        this.use(QueryAll).perform('driver-assignment-refusal', {
          filter: { 'tender-job-schedule-shift': shiftId },
          include: 'driver,created-by',
        }),
        [],
      ),
  );

  protected loadPartners(id: string) {
    return this.store.find('user', id, { reload: true, meta: { user: 'trailer_coassignment_statistics' } });
  }

  protected matching(words: readonly string[]): Candidate[] {
    const { drivers, day } = this.options.value ?? {};
    const { value: recentDriverIds } = this.recentDriverIds;
    const { value: refusals } = this.refusals;
    if (!day) return [];

    return sortBy(drivers, 'name')
      .filter(
        (driver) => words.length === 0 || words.some((word) => driver.matchesNameEmailOrMobileNumber(word)),
      )
      .map((driver) => ({
        id: driver.id,
        label: driver.name ?? 'No name',
        detail: this.use(SessionUser).contactsOf(driver, this.options.value?.truckerId).mobileNumberFormatted,
        engagements: engagementsOf('user', driver, day),
        isKnown: recentDriverIds?.includes(driver.id),
        hasRefused: refusals?.some(({ driverId }) => driverId === driver.id),
      }));
  }

  get hasNone() {
    return this.options.value?.drivers.length === 0;
  }

  get chosenLabel() {
    return this.chosen?.name;
  }

  get suggestions(): Suggestion[] {
    const { truckerId, classifications = [], day } = this.options.value ?? {};
    if (!day) return [];
    const trailers = this.use(TrailerOptions).forTrucker(truckerId).value ?? [];

    return usualPartners(this.chosen?.meta.trailer_coassignment_statistics)
      .filter((entry) => String(entry.trucker_id) === truckerId)
      .filter((entry) => classifications.some(({ name }) => name === entry.classification_name))
      .flatMap((entry) => trailers.filter(({ id }) => id === String(entry.id)))
      .map((trailer) => ({
        id: trailer.id,
        label: `Trailer ${trailer.number ?? ''}`,
        engagements: engagementsOf('trailer', trailer, day),
      }));
  }

  private get chosen() {
    return this.chosenId ? this.store.peek('user', this.chosenId) : undefined;
  }
}
