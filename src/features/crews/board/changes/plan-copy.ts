import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { followUp } from '@ui/forms/follow-up';
import { type BoardRow, isCrewRow } from '../rows/row-rules';
import { DuplicationAction } from './duplication-action';
import { PlanChange } from './plan-change';
import { requirementFor } from './plan-requirements';

/** The copy that a drop makes. If the server refuses it, the card shows why until the user tries again or gives up. */
export class PlanCopy extends PlanChange {
  @tracked private accessor duplicationAction: DuplicationAction | null = null;

  /** Copies the plan to a day, with its crew. In the row of a person or machine, that one joins the copy. */
  readonly duplicatePlanTask = task(
    this,
    { policy: 'enqueue' },
    function* (day: Day, row: Maybe<BoardRow>, leaving?: Maybe<BoardRow>): Flow {
      const { object, plan } = this;
      const crew = isCrewRow(row) ? row : null;
      const left = object.requirementOf(leaving);

      object.reset();
      const requirement = crew && requirementFor(object.requirements, crew, left);
      this.duplicationAction = new DuplicationAction(plan, day, crew, requirement);
      yield* toTheEnd(this, () => this.tryCopy());
    },
  );

  /** Copies again. After a refusal, this leaves out the people who are booked on that day. */
  readonly retryCopyTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* toTheEnd(this, () => this.tryCopy());
  });

  get headings(): string[] {
    return this.duplicationAction ? [this.duplicationAction.actionHeading] : [];
  }

  get isWorking(): boolean {
    return this.duplicatePlanTask.isRunning || this.retryCopyTask.isRunning;
  }

  get retryLabel(): string {
    return this.duplicationAction?.skipsBooked ? 'Clone Without Them' : 'Try Again';
  }

  get isRefused(): boolean {
    return this.duplicationAction !== null && !this.object.isWorking;
  }

  reset(): void {
    this.duplicationAction = null;
    this.errors = [];
  }

  private *tryCopy(): Flow {
    const copy = this.duplicationAction;
    if (!copy) return;

    yield* this.keepingErrors(function* () {
      const copyId = yield* copy.change();
      this.duplicationAction = null;

      // The copy's crew may have changed after it was loaded.
      yield* followUp(this, () => this.board.plans.reloadPlans([copyId]));
    });
  }
}
