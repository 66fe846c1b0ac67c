import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { BulkRun } from '@data/persistence/bulk-run';
import type { Maybe } from '@lib/values/presence';
import { followUp } from '@ui/forms/follow-up';
import { type CodedWork, loadCodedTickets, loadCodedWork } from './coded-work';

export interface CostCodeSwapProps {
  plan: RecordOf<'job-production-plan'>;
  /** The plan's link to the cost code that is replaced. Without one, the new code is simply assigned. */
  source?: RecordOf<'job-production-plan-cost-code'>;
  /** The new cost code, where the caller knows it already. */
  targetId?: Maybe<string>;
}

export class CostCodeSwapState extends ViewState<CostCodeSwapProps> {
  @tracked accessor costCodeId = this.props.targetId ?? null;
  @tracked accessor isAllocatingAll = false;
  @tracked accessor shouldRemoveCurrentCostCode = false;
  @tracked accessor selectedKeys: readonly string[] = [];

  private readonly sourceId = this.props.source?.costCodeId;

  readonly validations = validations(this, () => ({
    costCodeId: validates.presence({ description: 'New cost code' }),
    selectedKeys: validates.inline(
      () => this.selectedKeys.length > 0 || this.isRemovingSource || 'Choose the work to book to it.',
    ),
  }));

  /** Loads the plan's work, and selects everything that is booked to the source. */
  readonly work = computedTask(
    this,
    () => this.props.plan,
    function* (plan): Flow<readonly CodedWork[]> {
      const work = yield* loadCodedWork(plan);

      this.selectedKeys = work.filter(this.usesSource).map(({ key }) => key);
      return work;
    },
  );

  /** Whether all work that is booked to the source is selected. */
  get canRemoveSource(): boolean {
    const booked = this.work.value?.filter(this.usesSource);

    return Boolean(this.sourceId && booked?.every(({ key }) => this.selectedKeys.includes(key)));
  }

  get isRemovingSource(): boolean {
    return this.canRemoveSource && this.shouldRemoveCurrentCostCode;
  }

  *save(): Flow {
    const { sourceId, costCodeId: targetId, isAllocatingAll } = this;
    if (!targetId) return;

    const selected = (this.work.value ?? []).filter(({ key }) => this.selectedKeys.includes(key));
    const run = new BulkRun<CodedWork>(this);
    yield* run.change(selected, ({ recode }) => recode({ sourceId, targetId, isAllocatingAll }));
    run.throwRefusals(({ label }) => label);

    const { plan, source } = this.props;
    if (source && this.isRemovingSource && !source.isDestroyed) yield* source.destroyRecord();

    yield* followUp(plan, () => loadCodedTickets(plan));
  }

  private readonly usesSource = ({ costCodeIds }: CodedWork): boolean =>
    costCodeIds.some((id) => id === this.sourceId);
}
