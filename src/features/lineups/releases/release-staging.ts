import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { ShiftsMatchingRelease } from '@features/materials/purchase-orders/releases/shifts-matching-release';
import type { Day } from '@lib/dates/day';
import { arraysEqual } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';
import type { ViewShift } from '@records/lineup-view/shift';
import type { MaterialPurchaseOrderRelease as Release } from '@records/purchase-orders/material-purchase-order-release';

interface Scope {
  startAtMin: Day;
  startAtMax: Day;
  customerId: Maybe<string>;
}

/** Holds the releases that the dispatcher has staged, and the shifts that could take them. */
export class ReleaseStaging extends Service {
  @tracked private accessor staged: readonly Release[] = [];
  @tracked private accessor matchingShiftIds: readonly string[] = [];

  get stagedReleases(): Release[] {
    return this.staged.filter((release) => !release.isAssignedToShift);
  }

  /**
   * Whether a shift can take the releases that were staged last. This stays true once they are tied, so that their plan stays on
   * the page. The drivers of one trucker cannot use the releases of another.
   */
  isMatch(shift: ViewShift): boolean {
    return (
      this.staged.length > 0 &&
      this.matchingShiftIds.includes(shift.id) &&
      this.staged.every(({ truckerId }) => !truckerId || truckerId === shift.trucker?.id)
    );
  }

  readonly stageTask = task(
    this,
    { policy: 'restartable' },
    function* (releases: readonly Release[], scope: Scope): Flow {
      // Staging the same releases again clears them.
      const wanted = arraysEqual(releases, this.stagedReleases) ? [] : releases;
      const [first] = wanted;
      this.staged = wanted;
      this.matchingShiftIds = [];
      if (!first) return;

      this.matchingShiftIds = yield* this.use(
        ShiftsMatchingRelease,
      ).fetchJobScheduleShiftsMatchingRelease.perform({
        ...scope,
        releaseId: first.id,
        purchaseOrderId: first.purchaseOrderId,
      });
    },
  );

  /** Ties all staged releases to one working shift. If the server refuses a release, it stays staged. */
  readonly tieTask = task(this, { policy: 'drop' }, function* (tenderJobScheduleShiftId: string): Flow {
    yield* trySave(
      this.stagedReleases,
      { tenderJobScheduleShiftId },
      { successMessage: 'Tied to the shift.' },
    );
  });

  readonly clear = (): void => {
    this.staged = [];
  };
}
