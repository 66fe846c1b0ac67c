import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import { isNewPlan } from '@features/plans/editor/is-new-plan';
import { isEmptyObject } from '@lib/values/objects';
import { isBlank, isPresent, type Maybe } from '@lib/values/presence';

const PARAMETERS = [
  'costPerCrewHour',
  'costPerTruckHour',
  'tonsPerCycle',
  'materialSiteMinutesPerCycle',
  'drivingMinutesPerCycle',
] as const;

export type TruckingParameter = (typeof PARAMETERS)[number];
type Parameters = Partial<Record<TruckingParameter, Maybe<number>>>;

const SHORTEST_JOB_NUMBER = 3;

/** Returns values for the plan's blank fields. The earlier plans must agree on them. */
export function agreedParameters(plan: Parameters, earlierPlans: readonly Parameters[]): Parameters {
  const agreed: Parameters = {};

  for (const name of PARAMETERS) {
    const [value, ...others] = new Set(earlierPlans.map((earlier) => earlier[name]).filter(isPresent));
    if (isBlank(plan[name]) && isPresent(value) && others.length === 0) agreed[name] = value;
  }

  return agreed;
}

/** Fills in a new plan's cycle and costs from the last plans of the same job. It remembers which fields it has filled. */
export class TruckingParameters extends ViewState<{ plan: RecordOf<'job-production-plan'> }> {
  /** The values that came from earlier plans. If the job number changes, they go with the former job. */
  @tracked private accessor filled: Parameters = {};

  override setUp(): void {
    this.watch(() => this.props.plan.jobNumber, this.fillFromEarlierPlansTask.start);
  }

  get setAutomatically(): TruckingParameter[] {
    const { filled } = this;

    return PARAMETERS.filter((name) => isPresent(filled[name]) && filled[name] === this.props.plan[name]);
  }

  markAsTyped(name: TruckingParameter): void {
    this.filled = { ...this.filled, [name]: null };
  }

  // If this fails, the fields stay blank, and the user is not told.
  readonly fillFromEarlierPlansTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (jobNumber: Maybe<string>): Flow {
      const { plan } = this.props;
      if (!isNewPlan(plan) || plan.templateId || (jobNumber ?? '').trim().length < SHORTEST_JOB_NUMBER)
        return;

      const plans = yield* this.use(Store).query('job-production-plan', {
        filter: { jobNumber, jobName: plan.jobName, 'start-on-max': plan.startOn, customer: plan.customerId },
        sort: '-start-on,-start-time,id',
        page: { limit: 3 },
      });

      const own: Parameters = {};
      for (const name of PARAMETERS) own[name] = this.setAutomatically.includes(name) ? null : plan[name];

      // The server also returns this plan, which may still have the values of its former job.
      const earlierPlans = plans.filter((other) => other !== plan);
      const agreed = agreedParameters(own, earlierPlans);
      const changes = changedValues(plan, { ...own, ...agreed });
      if (isEmptyObject(changes)) return;

      yield* saveValues(plan, changes);
      this.filled = agreed;
    },
  );
}
