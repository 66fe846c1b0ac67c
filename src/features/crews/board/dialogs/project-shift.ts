import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { followChangeSet } from '@features/plans/dunra/follow-change-set';
import type { Day } from '@lib/dates/day';
import { followUp } from '@ui/forms/follow-up';
import { compareShallow } from 'mobx';
import type { CrewBoard } from '../board';
import { changeNewDaysOffset } from './days-offset';

interface ProjectShiftProps {
  board: CrewBoard;
  plan: CrewPlan;
  startOn: Day;
}

const SWITCHES = ['isPlannerConstrained', 'isStatusConstrained', 'skipSaturdays', 'skipSundays'] as const;

/** Moves the plans of a project by as many days as its plan at hand. Nothing is applied that was not tried before. */
export class ProjectShift extends ViewState<ProjectShiftProps> {
  @tracked accessor model: RecordOf<'job-production-plan-change-set'> | null = null;
  @tracked accessor isPlannerConstrained = false;
  @tracked accessor isStatusConstrained = false;
  @tracked accessor skipSaturdays = false;
  @tracked accessor skipSundays = false;
  /** Blank for no constraint. */
  @tracked accessor scopeStartOnMin: Day = this.props.plan.startOn ?? '';
  @tracked accessor scopeStartOnMax: Day | null = null;

  readonly buildChangeSetTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (shouldPersist: boolean): Flow {
      const { plan, board } = this.props;
      const { choices } = this;
      const record = this.use(Store).create('job-production-plan-change-set');

      const changeSet = yield* saveValues(record, {
        customerId: plan.customerId,
        scopeProjectIds: [plan.projectId ?? ''],
        scopeStatuses: this.isStatusConstrained && plan.status ? [plan.status] : [],
        scopePlannerIds: this.isPlannerConstrained && plan.plannerId ? [plan.plannerId] : [],
        scopeStartOnMin: this.scopeStartOnMin,
        scopeStartOnMax: this.scopeStartOnMax,
        changeNewDaysOffset: this.changeNewDaysOffset,
        changeNewOffsetSkipSaturdays: this.skipSaturdays,
        changeNewOffsetSkipSundays: this.skipSundays,
        shouldPersist,
      });
      // Choices that were made meanwhile are yet to be tried.
      if (shouldPersist || compareShallow(choices, this.choices)) this.model = changeSet;

      yield* followChangeSet(changeSet);

      if (shouldPersist)
        yield* followUp(this, () =>
          board.plans.reloadPlans(changeSet.results.map((result) => String(result.job_production_plan_id))),
        );
    },
  );

  /** A dry run tells nothing of another shift than the one that it tried. */
  override setUp(): void {
    this.watch(
      () => this.choices,
      () => (this.model = null),
    );
  }

  private get choices() {
    const { props, scopeStartOnMin, scopeStartOnMax } = this;

    return [props.startOn, scopeStartOnMin, scopeStartOnMax, ...SWITCHES.map((name) => this[name])];
  }

  get changeNewDaysOffset(): number {
    const { plan, startOn } = this.props;

    return changeNewDaysOffset(plan.startOn ?? startOn, startOn, this);
  }
}
