import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow, Run } from '@core/tasks/run';
import { allSettled } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';
import type { CostCodeAllocation } from '@records/cost-codes/cost-code-allocation';
import type { PlanProps } from '../plan';
import { workingShiftsOf } from '../working-shifts';
import { swappedDetails } from './swapped-details';

export interface CostCodeSwapProps extends PlanProps {
  /** The plan's link to the cost code that is replaced. Without one, the new code is simply assigned. */
  source?: RecordOf<'job-production-plan-cost-code'>;
}

/** One place where a plan's work is coded. */
export interface CodedWork {
  key: string;
  group: string;
  label: string;
  usesSource: boolean;
  recode: (targetId: string) => Run<unknown>;
}

export class CostCodeSwapState extends ViewState<CostCodeSwapProps> {
  @tracked accessor costCodeId: string | null = null;
  @tracked accessor isAllocatingAll = false;
  @tracked accessor shouldRemoveCurrentCostCode = false;
  @tracked accessor selectedKeys: readonly string[] = [];

  readonly validations = validations(this, () => ({
    costCodeId: validates.presence({ description: 'New cost code' }),
  }));

  readonly work = computedTask(
    this,
    () => this.props.plan.id,
    function* (): Flow<readonly CodedWork[]> {
      const work = [...this.plannedWork(), ...(yield* this.timeCardWork()), ...(yield* this.ticketWork())];

      this.selectedKeys = work.filter(({ usesSource }) => usesSource).map(({ key }) => key);
      return work;
    },
  );

  /** Only once nothing would be left that is booked to it. */
  get canRemoveSource(): boolean {
    const isCovered = ({ key, usesSource }: CodedWork) => !usesSource || this.selectedKeys.includes(key);

    return Boolean(this.props.source) && (this.work.value?.every(isCovered) ?? false);
  }

  *save(): Flow {
    const { costCodeId } = this;
    if (!costCodeId) return;

    const selected = (this.work.value ?? []).filter(({ key }) => this.selectedKeys.includes(key));
    for (const outcome of yield* allSettled(selected.map(({ recode }) => recode(costCodeId)))) {
      if (outcome.state === 'failed') throw outcome.error;
    }

    const { source } = this.props;
    if (!source || !this.canRemoveSource || !this.shouldRemoveCurrentCostCode) return;

    yield* source.destroyRecord();
  }

  private get sourceId() {
    return this.props.source?.costCodeId;
  }

  private plannedWork(): CodedWork[] {
    const { plan } = this.props;

    const segments = plan.jobProductionPlanSegmentsSorted.map((segment, index): CodedWork => ({
      key: segment.clientId,
      group: 'Segments',
      label: segment.description || segment.materialType?.name || `Segment ${index + 1}`,
      usesSource: Boolean(this.sourceId) && segment.costCodeId === this.sourceId,
      recode: (costCodeId) => saveValues(segment, { costCodeId }),
    }));

    const materials = plan.jobProductionPlanMaterialTypes.map((material): CodedWork => ({
      key: material.clientId,
      group: 'Materials',
      label: material.displayName ?? 'Material',
      usesSource: Boolean(this.sourceId) && material.defaultCostCodeId === this.sourceId,
      recode: (defaultCostCodeId) => saveValues(material, { defaultCostCodeId }),
    }));

    return [...segments, ...materials];
  }

  private *timeCardWork(): Flow<CodedWork[]> {
    const shifts = yield* this.use(QueryAll).perform('tender-job-schedule-shift', {
      filter: { ...workingShiftsOf(this.props.plan), on_time_card: true },
      include: 'seller-operations-contact,time-cards.time-card-cost-code-allocation',
    });

    return compact(
      shifts.map(
        ({ id, driver, timeCards: [timeCard] }) =>
          timeCard && {
            key: timeCard.clientId,
            group: 'Time cards',
            label: driver?.name ?? `Shift #${id}`,
            ...this.allocated(
              () => timeCard.timeCardCostCodeAllocation,
              () => this.use(Store).create('time-card-cost-code-allocation', { timeCard }),
            ),
          },
      ),
    );
  }

  private *ticketWork(): Flow<CodedWork[]> {
    const tickets = yield* this.use(QueryAll).perform('material-transaction', {
      filter: { 'job-production-plan': this.props.plan.id },
      include: 'material-transaction-cost-code-allocation',
      sort: 'transaction-at,id',
    });

    return tickets.map((materialTransaction) => ({
      key: materialTransaction.clientId,
      group: 'Tickets',
      label: materialTransaction.ticketNumber || `#${materialTransaction.id}`,
      ...this.allocated(
        () => materialTransaction.materialTransactionCostCodeAllocation,
        () => this.use(Store).create('material-transaction-cost-code-allocation', { materialTransaction }),
      ),
    }));
  }

  /** The allocation is looked up when it is saved, since a first try that half failed may have created it. */
  private allocated(
    current: () => CostCodeAllocation | null,
    create: () => CostCodeAllocation,
  ): Pick<CodedWork, 'usesSource' | 'recode'> {
    const { sourceId } = this;

    return {
      usesSource: current()?.costCodeIdsViaDetails.includes(sourceId ?? '') ?? false,
      recode: (targetId) => {
        const allocation = current() ?? create();
        const swap = { sourceId, targetId, isAllocatingAll: this.isAllocatingAll };

        return saveValues(allocation, { details: swappedDetails(allocation.details, swap) });
      },
    };
  }
}
