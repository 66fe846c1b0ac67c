import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { CREW_PLAN, type CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { loadClashesAfterMove } from '@features/plans/crew-clashes/clashes-after-move';
import { applyAsTried, dryRun, type ChangeSetRun } from '@features/plans/dunra/apply-as-tried';
import { followChangeSet } from '@features/plans/dunra/follow-change-set';
import type { Day } from '@lib/dates/day';
import { compact } from '@lib/values/presence';
import { changeNewDaysOffset } from '@records/plans/changes/days-offset';
import { describeDeliveries } from '@records/plans/delivered-quantity';
import { followUp } from '@ui/forms/follow-up';
import { compareShallow } from 'mobx';
import type { CrewBoard } from '../board';

interface ProjectShiftProps {
  board: CrewBoard;
  plan: CrewPlan;
  startOn: Day;
}

const SWITCH_NAMES = ['isPlannerConstrained', 'isStatusConstrained', 'skipSaturdays', 'skipSundays'] as const;

/** Moves all plans of a project by the same number of days. The user has to see a dry run first. */
export class ProjectShift extends ViewState<ProjectShiftProps> {
  @tracked private accessor lastRun: ChangeSetRun | null = null;
  /** People who would be booked or away on the new days, according to the last dry run. */
  @tracked accessor clashes: readonly string[] = [];
  /** The quantities that were delivered for the plans that would move. */
  @tracked accessor deliveries: readonly string[] = [];
  @tracked accessor isPlannerConstrained = false;
  @tracked accessor isStatusConstrained = false;
  @tracked accessor skipSaturdays = false;
  @tracked accessor skipSundays = false;
  /** Only plans from this day on move. Blank for no limit. */
  @tracked accessor scopeStartOnMin: Day = this.props.plan.startOn ?? '';
  @tracked accessor scopeStartOnMax: Day | null = null;

  readonly buildChangeSetTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (shouldPersist: boolean): Flow {
      const { plan, board } = this.props;
      const { choices, lastRun } = this;
      const values = {
        customerId: plan.customerId,
        scopeProjectIds: [plan.projectId ?? ''],
        scopeStatuses: this.isStatusConstrained && plan.status ? [plan.status] : [],
        scopePlannerIds: this.isPlannerConstrained && plan.plannerId ? [plan.plannerId] : [],
        scopeStartOnMin: this.scopeStartOnMin,
        scopeStartOnMax: this.scopeStartOnMax,
        changeNewDaysOffset: this.changeNewDaysOffset,
        changeNewOffsetSkipSaturdays: this.skipSaturdays,
        changeNewOffsetSkipSundays: this.skipSundays,
      };
      const run =
        shouldPersist && lastRun
          ? yield* toTheEnd(this, () => applyAsTried(this, lastRun))
          : yield* dryRun(this, values);
      const { changeSet } = run;
      // If the user has changed a choice while this ran, the new choice needs a dry run of its own.
      if (changeSet.shouldPersist || compareShallow(choices, this.choices)) this.lastRun = run;

      yield* followChangeSet(changeSet);

      const ids = changeSet.results.map((result) => String(result.job_production_plan_id));
      if (changeSet.shouldPersist) {
        yield* followUp(this, () => board.plans.reloadPlans(ids));
        return;
      }

      yield* board.plans.reloadPlans(ids);
      const plans = compact(ids.map((id) => this.use(Store).peek(CREW_PLAN, id)));
      this.deliveries = describeDeliveries(plans);
      this.clashes = yield* loadClashesAfterMove(this, changeSet, plans);
    },
  );

  /** Forgets the dry run as soon as the user changes a choice. */
  override setUp(): void {
    this.watch(
      () => this.choices,
      () => {
        this.lastRun = null;
        this.clashes = this.deliveries = [];
      },
    );
  }

  private get choices() {
    const { props, scopeStartOnMin, scopeStartOnMax } = this;

    return [props.startOn, scopeStartOnMin, scopeStartOnMax, ...SWITCH_NAMES.map((name) => this[name])];
  }

  get model(): RecordOf<'job-production-plan-change-set'> | undefined {
    return this.lastRun?.changeSet;
  }

  /** Whether the plans are about to move. If the dialog closed now, they would still move, but the board would show their old days. */
  get isApplying(): boolean {
    const { isRunning, last } = this.buildChangeSetTask;

    return isRunning && last?.args[0] === true && !this.model?.shouldPersist;
  }

  get changeNewDaysOffset(): number {
    const { plan, startOn } = this.props;

    return changeNewDaysOffset(plan.startOn ?? startOn, startOn, this);
  }
}
