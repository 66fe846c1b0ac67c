import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addHours } from '@lib/dates/instant';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Changes } from '@ui/forms/changes';

export interface JobSiteTimeSource {
  planId: string;
  /** The time to edit. It keeps its plan and its user. */
  jobSiteTime?: RecordOf<'job-site-time'>;
  userId?: string;
  startAt?: Date;
  endAt?: Date;
  /** The start to propose if the plan has no start at the job site. */
  defaultStartAt?: Date;
}

const PEOPLE = [
  'assigned-laborers',
  'assigned-laborers.user',
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.seller-operations-contact',
];

const required = validates.presence({ message: 'required' });

export class JobSiteTimeValues extends ViewState<JobSiteTimeSource> {
  @tracked accessor userId: Maybe<string>;
  @tracked accessor description: Maybe<string>;
  @tracked accessor endAt: Maybe<Date>;
  @tracked private accessor start: Maybe<Date>;

  readonly validations = validations(this, () => ({
    startAt: required,
    endAt: [
      required,
      validates.inline(
        () => !this.startAt || !this.endAt || this.endAt >= this.startAt || 'The end is before the start.',
      ),
    ],
  }));

  /** The people to choose from: the plan's crew, and then its drivers. */
  readonly users = computedTask(
    this,
    () => this.props.planId,
    function* (planId) {
      const plan = yield* this.use(Store).find('job-production-plan', planId, {
        reload: true,
        include: PEOPLE,
      });

      return uniq(
        compact([
          ...plan.assignedLaborers.map((laborer) => laborer.user),
          ...plan.tenderJobScheduleShifts.map((shift) => shift.sellerOperationsContact),
        ]),
      );
    },
  );

  private readonly changes = Changes.of(this, ['startAt', 'endAt', 'description']);

  override setUp(): void {
    const { jobSiteTime, planId, defaultStartAt } = this.props;
    const { userId, startAt, endAt } = jobSiteTime ?? this.props;

    this.userId = userId;
    this.start = startAt;
    this.endAt = endAt;
    this.description = jobSiteTime?.description;
    this.changes.settle();
    if (jobSiteTime || startAt || endAt) return;

    this.startAt = this.use(Store).peek('job-production-plan', planId)?.jobSiteStartAt ?? defaultStartAt;
  }

  get isNew(): boolean {
    return !this.props.jobSiteTime;
  }

  get startAt(): Maybe<Date> {
    return this.start;
  }

  /** If the new start is later than the end, the end moves to an hour after the start. */
  set startAt(start: Maybe<Date>) {
    this.start = start;
    if (start && (!this.endAt || this.endAt < start)) this.endAt = addHours(start, 1);
  }

  *save(): Flow<RecordOf<'job-site-time'>> {
    const { userId } = this;
    const { jobSiteTime, planId: jobProductionPlanId } = this.props;
    const time = jobSiteTime ?? this.use(Store).create('job-site-time', { jobProductionPlanId, userId });

    return yield* saveValues(time, this.changes.to(time), { include: 'job-production-plan,user' });
  }
}
