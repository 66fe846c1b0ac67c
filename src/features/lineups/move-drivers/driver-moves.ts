import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { startSiteKey } from '@features/shifts/editing/start-site-key';
import { without } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { isApprovedStatus } from '@records/plans/status/plan-statuses';
import { finish, type Step } from '@ui/forms/step';
import {
  type CreateLineupShift,
  type MovableDriverOption,
  MovedDriverShiftForm,
} from './moved-driver-shift-form';

const CLOSING_PAUSE = 500;

export interface DriverMovesProps {
  movableDriverOptions: readonly MovableDriverOption[];
  /** A shift of the plan, at whose start the new ones begin. */
  jobScheduleShift: { startAt: Maybe<Date> };
  jobProductionPlan: RecordOf<'job-production-plan'>;
  /** The one shift that a driver is wanted for, in place of new ones. */
  openShift?: RecordOf<'job-schedule-shift'>;
  createLineupJobScheduleShift: CreateLineupShift;
  /** The move waits for this callback. When it fails, the drivers stay picked, and another try does only this again. */
  afterMoveDrivers?: (created: readonly RecordOf<'job-schedule-shift'>[]) => Step;
  /** All drivers that are offered are picked from the start. */
  startsPicked?: boolean;
  /** Every picked driver has been moved. */
  onComplete: () => void;
}

export class DriverMoves extends ViewState<DriverMovesProps> {
  @tracked accessor driverSearchQuery = '';
  /** One for each picked driver, in the order of picking. */
  @tracked accessor jssForms: readonly MovedDriverShiftForm[] = [];
  @tracked accessor isReadyToDispatch = this.isApproved;
  @tracked accessor suppressAutomatedShiftFeedback = true;

  get isApproved(): boolean {
    return isApprovedStatus(this.props.jobProductionPlan.status);
  }

  override setUp(): void {
    if (this.props.startsPicked)
      this.props.movableDriverOptions.forEach((option) => this.toggleDriver(option));
    this.onDestroy(() => this.jssForms.forEach((form) => form.discard()));
  }

  get filteredMovableDrivers(): MovableDriverOption[] {
    const query = this.driverSearchQuery.toLowerCase();

    return this.props.movableDriverOptions.filter(
      (option) =>
        !query ||
        [option.driver_name, option.trailer_number, option.tractor_number].some((text) =>
          text?.toLowerCase().includes(query),
        ),
    );
  }

  formOf({ tender_job_schedule_shift_id: id }: MovableDriverOption): MovedDriverShiftForm | undefined {
    return this.jssForms.find(
      ({ driverOption }) => String(driverOption.tender_job_schedule_shift_id) === String(id),
    );
  }

  /** Picks a driver, or takes the pick back. A plan without a job has nothing to add shifts to. */
  toggleDriver(driverOption: MovableDriverOption): void {
    const { jobProductionPlan: plan, jobScheduleShift, openShift, createLineupJobScheduleShift } = this.props;
    const picked = this.formOf(driverOption);

    if (picked) {
      picked.discard();
      this.jssForms = without(this.jssForms, picked);
    } else if (plan.zombieJobId) {
      const form = new MovedDriverShiftForm(this.app, {
        driverOption,
        openShift,
        createLineupJobScheduleShift,
        jobId: plan.zombieJobId,
        startAt: jobScheduleShift.startAt ?? this.use(Clock).now(),
        startSite: startSiteKey(openShift?.startSite ?? plan.startSite),
      });
      form.loadLeftShiftTask.start();
      if (openShift) this.jssForms.forEach((other) => other.discard());
      this.jssForms = openShift ? [form] : [...this.jssForms, form];
    }
  }

  readonly moveDriversTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    const forms = this.jssForms;

    yield* toTheEnd(this, () => this.move(forms));

    this.jssForms = this.jssForms.filter((form) => !forms.includes(form) || form.errors.length > 0);
    if (this.jssForms.length > 0) return;

    yield* sleep(CLOSING_PAUSE);
    this.props.onComplete();
  });

  /** The move goes on when the view has gone, so that no new shift is left without its driver. */
  private *move(forms: readonly MovedDriverShiftForm[]): Flow {
    const created = yield* all(forms.map((form) => form.saveTask.perform(this)));
    yield* all(forms.map((form) => form.saveLineupJobScheduleShiftTask.perform(this)));
    yield* finish(this.props.afterMoveDrivers?.(created.flat()));

    if (!this.isDestroyed) return;
    for (const { detail } of forms.flatMap(({ errors }) => errors)) this.use(FlashMessages).error(detail);
  }
}
