import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { CostCodeAllocationForm } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import type { CostCodeAllocation } from '@records/cost-codes/cost-code-allocation';

export interface SplitSubject {
  subjectModelName: 'time-card' | 'material-transaction';
  subjectId: string;
  allocation: CostCodeAllocation | null;
}

/** Edits the shares of one time card or ticket. If no share is left, the save deletes the allocation. */
export class SplitState extends ViewState<SplitSubject> {
  readonly shares = new CostCodeAllocationForm(this.app, {
    subjectModelName: this.props.subjectModelName,
    subjectIds: [this.props.subjectId],
    costCodeAllocation: this.props.allocation,
  });

  readonly validations = validations(this, () => ({
    shares: validates.inline(
      () => this.shares.details.length === 0 || this.shares.isValid || 'The shares must add up to 100%.',
    ),
  }));

  *save(): Flow {
    const { details, saveTask, destroyTask } = this.shares;
    yield* (details.length > 0 ? saveTask : destroyTask).perform();
  }
}
