import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

const TYPE = 'material-purchase-order-release';
const POLLING_FREQUENCY = 30_000;

const INCLUDES = [
  'purchase-order',
  'purchase-order.unit-of-measure',
  'purchase-order.material-type',
  'purchase-order.material-supplier',
  'purchase-order.material-site',
  'redemption',
].join(',');

export interface ShiftReleasesProps {
  shiftId: string;
  /** When the shift has last changed. Dispatch may then have given it its first release. */
  changedAt?: Maybe<Date>;
}

/** Loads a shift's releases. If there are any, it polls, so that a release soon shows as redeemed. */
export class ShiftReleases extends ViewState<ShiftReleasesProps> {
  @tracked private accessor loadedShiftId: string | undefined;

  /**
   * Loads everything each minute. A load of changes cannot tell that dispatch has given a release to another truck, and that truck
   * would come in vain if this driver used it.
   */
  private readonly incremental = new IncrementalLoad(this, 60_000);

  override setUp(): void {
    this.watch(
      () => [this.props.shiftId, this.props.changedAt],
      () => this.retry(),
    );
  }

  get releases(): RecordOf<typeof TYPE>[] {
    return this.use(Store)
      .peekAll(TYPE)
      .filter((release) => release.tenderJobScheduleShiftId === this.props.shiftId);
  }

  /** Only errors of the first load. After a failed refresh, the list stays as it is. */
  get errors(): readonly ErrorObject[] {
    return this.loadedShiftId === this.props.shiftId ? [] : this.fetchReleasesTask.serverErrors;
  }

  readonly retry = (): void => this.pollIfReleasesTask.start(this.props.shiftId);

  private readonly pollIfReleasesTask = task(
    this,
    { policy: 'restartable' },
    function* (shiftId: string): Flow {
      this.incremental.forget();
      if (!shiftId) return;

      let isLoaded = false;
      const until = () => isLoaded && this.releases.length === 0;
      yield* poll(this, { every: POLLING_FREQUENCY, startsAtOnce: true, until }, function* () {
        isLoaded = (yield* this.fetchReleasesTask.perform(shiftId)) ?? false;
      });
    },
  );

  private readonly fetchReleasesTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (shiftId: string): Flow<true> {
      yield* this.incremental.load(shiftId, (changes) => this.loadReleases(shiftId, changes));
      this.loadedShiftId = shiftId;
      return true;
    },
  );

  private *loadReleases(shiftId: string, changes: Changes): Flow {
    const queryAll = this.use(QueryAll);
    const returned = yield* queryAll.perform(TYPE, {
      filter: { tenderJobScheduleShift: shiftId, ...changes },
      include: INCLUDES,
    });
    if (changes['updated-at-min']) return;

    // Another page may have loaded a release that dispatch has given to another shift since. This driver must not use its code.
    yield* rereadOthers({ shown: this.releases, returned }, (ids) => queryAll.byIds(TYPE, ids));
  }
}
