import { errorObjectsOf, type ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { BulkRun } from '@data/persistence/bulk-run';
import { asShown, recheck } from '@data/persistence/recheck';
import { tellIfLeft } from '@data/persistence/tell-if-left';
import { toTheEnd } from '@data/persistence/to-the-end';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { minutesBetween } from '@lib/dates/instant';
import { uniqBy } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { type Requisition, type RequisitionCallbacks, Requisitions } from './requisitions';

const FOLLOWED_MINUTES = 6;
const QUICK_CHECKS = 9;
const QUICK_PAUSE_MS = 5000;
const SLOW_PAUSE_MS = 30_000;

export interface RequisitionProps extends RequisitionCallbacks {
  /** The working shift. */
  shift: { id: string };
  /** When this value changes, the shift's requisitions are loaded again. */
  forceReload?: unknown;
}

/** Requests a shift's time card, and polls until the server has created it or failed. */
export class RequisitionActions extends ViewState<RequisitionProps> {
  @tracked accessor errors: readonly ErrorObject[] = [];

  private readonly requisitions = this.use(Requisitions);
  private checkCount = 0;

  readonly existing = computedTask(
    this,
    () => [this.props.shift.id, this.props.forceReload] as const,
    function* ([shiftId]): Flow {
      yield* this.requisitions.findExistingTask.perform(shiftId);
    },
  );

  get timeCardRequisition(): Requisition | undefined {
    return this.requisitions.newestOf(this.props.shift.id);
  }

  readonly saveTask = task(this, { policy: 'drop' }, function* (): Flow {
    this.errors = [];

    try {
      const requisition = yield* this.requisitions.createRequisition(this.props.shift.id);
      this.props.onSuccess?.(requisition);
      this.reloadTask.start(requisition);
    } catch (failure) {
      this.errors = errorObjectsOf(failure);
      this.props.onError?.(this.errors);
    }
  });

  readonly reloadTask = task(this, { policy: 'restartable' }, function* (requisition: Requisition): Flow {
    let followed: Requisition | undefined = requisition;
    const every = () => (++this.checkCount <= QUICK_CHECKS ? QUICK_PAUSE_MS : SLOW_PAUSE_MS);
    const until = () => !this.isWorthFollowing(followed);

    yield* poll(this, { every, until, isGated: false }, function* () {
      [followed] = yield* this.use(Store).query('shift-time-card-requisition', {
        filter: { id: requisition.id },
      });
      if (followed?.status === 'closed') this.props.onSuccess?.(followed);
    });
  });

  private isWorthFollowing(requisition: Requisition | undefined): boolean {
    const now = this.use(Clock).now();
    const age = Math.abs(minutesBetween(requisition?.createdAt ?? now, now));

    return requisition?.status === 'open' && age < FOLLOWED_MINUTES;
  }
}

/** Makes requisitions for many shifts at once, and tells how many were refused. */
export class BulkRequisitions extends ViewState<RequisitionCallbacks> {
  private readonly run = new BulkRun<string>(this);

  get failureCount(): number {
    return this.run.refusals.size;
  }

  get failureHeading(): string {
    return `${countOf(this.failureCount, 'requisition')} could not be made`;
  }

  get errors(): readonly ErrorObject[] {
    return uniqBy([...this.run.refusals.values()].flat(), 'detail');
  }

  readonly bulkTask = task(this, { policy: 'drop' }, (shiftIds: readonly string[]): Run<void> =>
    toTheEnd(this, () => this.createAll(shiftIds)),
  );

  private *createAll(shiftIds: readonly string[]): Flow {
    this.run.refusals.clear();
    const shifts = yield* recheck(this, asShown(shiftIds.map((id) => ({ id }))), {
      noun: 'shift',
      load: (ids) => this.use(QueryAll).byIds('tender-job-schedule-shift', ids),
      whyNot: ({ cancelledAt }) => cancelledAt && 'cancelled',
    });
    yield* this.run.change(
      shifts.map(({ id }) => id),
      (id) => this.create(id),
    );
    tellIfLeft(this, this.failureHeading, this.errors);
  }

  private *create(shiftId: string): Flow {
    try {
      const requisition = yield* this.use(Requisitions).createRequisition(shiftId);
      this.props.onSuccess?.(requisition);
    } catch (failure) {
      this.props.onError?.(errorObjectsOf(failure));
      throw failure;
    }
  }
}
