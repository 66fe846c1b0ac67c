import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { acknowledgesAssignment } from '@records/shift-changes/acknowledges-assignment';
import { PostAssignmentDriverActionsPoller } from '@records/shift-changes/post-assignment-driver-actions-poller';

const POLLING_FREQUENCY = 60_000;

export interface AwaitedShift {
  tenderJobScheduleShiftId: Maybe<string>;
  /** The working shift, the planned shift, or a copy of either. The wait ends when the shift starts or is cancelled. */
  shift?: Maybe<{
    startAt: Maybe<Date>;
    cancelledAt: Maybe<Date>;
    sellerOperationsContactAssignedAt?: Maybe<Date>;
  }>;
}

/** Keeps a shift on the poller's list until its driver has answered. It never asks the server itself. */
abstract class AnswerWait<Props> extends ViewState<AwaitedShift & Props> {
  protected readonly poller = this.use(PostAssignmentDriverActionsPoller);

  protected abstract get waitKey(): Maybe<string>;
  protected abstract get isAnswered(): boolean;
  protected abstract register(shiftId: string): void;

  override setUp(): void {
    this.onDestroy(this.poller.join());
    this.watch(
      () => this.waitKey,
      () => this.waitTask.start(),
    );
  }

  private readonly waitTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const id = this.props.tenderJobScheduleShiftId;

    // Asks at least once, because an answer in the store may have been changed or taken back since.
    for (let pass = 0; id && (pass === 0 || (!this.isAnswered && !this.preventRequery)); pass++) {
      this.register(id);
      if (pass === 0) this.poller.pollTask.start();
      yield* sleep(POLLING_FREQUENCY);
    }
  });

  private get preventRequery(): boolean {
    const { startAt, cancelledAt } = this.props.shift ?? {};
    return !!startAt && (!!cancelledAt || this.use(Clock).now() > startAt);
  }
}

export class AcknowledgementWait extends AnswerWait<{ driverId: Maybe<string> }> {
  protected get waitKey() {
    const { tenderJobScheduleShiftId, driverId, shift } = this.props;
    return `${tenderJobScheduleShiftId ?? ''}/${driverId ?? ''}/${shift?.sellerOperationsContactAssignedAt?.getTime() ?? ''}`;
  }

  get acknowledgement() {
    const { tenderJobScheduleShiftId: shiftId, driverId, shift } = this.props;
    const assignment = { driverId, assignedAt: shift?.sellerOperationsContactAssignedAt };

    return this.poller.allDriverAssignmentAcknowledgements.find(
      (answer) =>
        !answer.isNew &&
        answer.tenderJobScheduleShiftId === shiftId &&
        acknowledgesAssignment(answer, assignment),
    );
  }

  protected get isAnswered(): boolean {
    return !!this.acknowledgement;
  }

  protected register(shiftId: string): void {
    this.poller.addTenderJobScheduleShiftIdsToFetchAcknowledgement([shiftId]);
  }
}

export class RefusalWait extends AnswerWait<object> {
  protected get waitKey() {
    return this.props.tenderJobScheduleShiftId;
  }

  get refusals() {
    return this.poller.allDriverAssignmentRefusals.filter(
      (answer) => !answer.isNew && answer.tenderJobScheduleShiftId === this.props.tenderJobScheduleShiftId,
    );
  }

  /** The wait goes on after a refusal, because the next driver may refuse too, and a refusal may be taken back. */
  protected readonly isAnswered = false;

  protected register(shiftId: string): void {
    this.poller.addTenderJobScheduleShiftIdToFetchRefusal(shiftId);
  }
}
