import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BulkRun } from '@data/persistence/bulk-run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { chunk } from '@lib/lists/chunk';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { AllocationDetail, CostCodeAllocation } from '@records/cost-codes/cost-code-allocation';
import { Changes } from '@ui/forms/changes';

const SHARE_DECIMALS = 6;

/** The number of saves that run at the same time. If all of 500 tickets were saved at once, the last ones would time out. */
const SAVED_AT_ONCE = 20;

const SUBJECTS = {
  'time-card': { type: 'time-card-cost-code-allocation', idKey: 'timeCardId' },
  'time-sheet': { type: 'time-sheet-cost-code-allocation', idKey: 'timeSheetId' },
  'material-transaction': {
    type: 'material-transaction-cost-code-allocation',
    idKey: 'materialTransactionId',
  },
} as const;

type SubjectIds = Partial<Record<(typeof SUBJECTS)[keyof typeof SUBJECTS]['idKey'], string | null>>;

export interface Detail {
  readonly costCodeId: string;
  /** A fraction: 0.25 is a quarter. */
  readonly percentage: number;
  /** The stored detail, because it may have keys that this form does not edit. */
  readonly stored?: AllocationDetail;
}

interface Options {
  subjectModelName: keyof typeof SUBJECTS;
  /** Load the allocations of these subjects first. If one is not in the store, the subject gets a new one. */
  subjectIds: readonly string[];
  costCodeAllocation?: Maybe<Pick<CostCodeAllocation, 'details'>>;
  /** Names the subjects that the server refuses. Give this if the user changes several together. */
  nameOf?: (subjectId: string) => string;
  /** True if the client has worked out the details from the server's values. Then a colleague's change is no conflict. */
  overrulesOthers?: boolean;
}

/** Splits a time card, a time sheet or a ticket over cost codes. It can split several in the same way. */
export class CostCodeAllocationForm extends Owner {
  @tracked accessor details: readonly Detail[];
  /** The allocations by subject, as they were when this form opened or saved. A colleague may have made others since. */
  private readonly allocations: Map<string, CostCodeAllocation | undefined>;
  private readonly changes: Changes<Pick<CostCodeAllocation, 'details'>>;

  constructor(
    app: App,
    private readonly options: Options,
  ) {
    super(app);
    const { subjectModelName, subjectIds } = options;
    this.allocations = new Map(subjectIds.map((id) => [id, allocationOf(app, subjectModelName, id)]));

    this.details = (options.costCodeAllocation?.details ?? []).map((stored) => ({
      costCodeId: String(stored.cost_code_id),
      percentage: Number(stored.percentage),
      stored,
    }));
    this.changes = new Changes(() => ({
      details: this.details.map(({ stored, costCodeId, percentage }) => ({
        ...stored,
        cost_code_id: Number(costCodeId),
        percentage,
      })),
    }));
  }

  get percentageTotal(): number {
    return roundTo(sumBy(this.details, 'percentage'), SHARE_DECIMALS - 2);
  }

  get isValid(): boolean {
    return this.percentageTotal === 1;
  }

  /** Adds a cost code with the share that is not allocated yet. */
  addSelectedCostCodeToDetails(costCodeId: string): void {
    if (!costCodeId || this.details.some((detail) => detail.costCodeId === costCodeId)) return;

    const percentage = roundTo(Math.max(0, 1 - sumBy(this.details, 'percentage')), SHARE_DECIMALS);
    this.details = [...this.details, { costCodeId, percentage }];
  }

  /** Sets a cost code's share, from 0 to 100. If there are exactly two codes, the other one takes the rest. */
  updateDetailPercentage(costCodeId: string, percent: number): void {
    this.addSelectedCostCodeToDetails(costCodeId);

    const share = roundTo(percent / 100, SHARE_DECIMALS);
    const rest = this.details.length === 2 ? roundTo(1 - share, SHARE_DECIMALS) : undefined;

    this.details = this.details.map((detail) => ({
      ...detail,
      percentage: detail.costCodeId === costCodeId ? share : (rest ?? detail.percentage),
    }));
  }

  removeDetail(costCodeId: string): void {
    this.details = this.details.filter((detail) => detail.costCodeId !== costCodeId);
  }

  readonly saveTask = task(this, () => this.changeEach((id) => this.saveFor(id)));

  readonly destroyTask = task(this, () => this.changeEach((id) => this.deleteFor(id)));

  /** Changes all subjects that the server accepts. If it refuses some, this fails with their names. */
  private *changeEach(change: (subjectId: string) => Flow): Flow {
    const { subjectIds, nameOf } = this.options;
    const run = new BulkRun<string>(this);

    for (const ids of chunk(subjectIds, SAVED_AT_ONCE)) yield* run.change(ids, change);
    run.throwRefusals(nameOf);
  }

  private *saveFor(subjectId: string): Flow {
    const { subjectModelName, overrulesOthers } = this.options;
    const { type, idKey } = SUBJECTS[subjectModelName];
    const allocation =
      this.allocations.get(subjectId) ?? this.use(Store).create(type, { [idKey]: subjectId });

    const values = this.changes.to(overrulesOthers ? undefined : allocation);
    yield* saveValues<CostCodeAllocation>(allocation, values, { overrulesOthers });
    this.allocations.set(subjectId, allocation);
  }

  private *deleteFor(subjectId: string): Flow {
    yield* this.allocations.get(subjectId)?.destroyRecord() ?? [];
    this.allocations.delete(subjectId);
  }
}

function allocationOf(
  app: App,
  subjectModelName: keyof typeof SUBJECTS,
  subjectId: string,
): CostCodeAllocation | undefined {
  const { type, idKey } = SUBJECTS[subjectModelName];
  return app
    .use(Store)
    .peekAll(type)
    .find((allocation: SubjectIds) => allocation[idKey] === subjectId);
}
