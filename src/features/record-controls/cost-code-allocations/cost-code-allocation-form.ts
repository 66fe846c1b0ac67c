import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { RivalCheck } from '@data/persistence/rival-check';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { AllocationDetail, CostCodeAllocation } from '@records/cost-codes/cost-code-allocation';

const SHARE_DECIMALS = 6;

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
  /** As it was stored, with the keys that are not edited here. */
  readonly stored?: AllocationDetail;
}

interface Subjects {
  subjectModelName: keyof typeof SUBJECTS;
  /** Load their allocations first: a subject whose allocation is not in the store gets a new one. */
  subjectIds: readonly string[];
}

interface Options extends Subjects {
  costCodeAllocation?: Maybe<Pick<CostCodeAllocation, 'details'>>;
}

/** Splits a time card, a time sheet or a ticket over cost codes; or several of them alike. */
export class CostCodeAllocationForm extends Owner {
  @tracked accessor details: readonly Detail[];

  constructor(
    app: App,
    private readonly options: Options,
  ) {
    super(app);

    this.details = (options.costCodeAllocation?.details ?? []).map((stored) => ({
      costCodeId: String(stored.cost_code_id),
      percentage: Number(stored.percentage),
      stored,
    }));
  }

  get percentageTotal(): number {
    return roundTo(sumBy(this.details, 'percentage'), SHARE_DECIMALS - 2);
  }

  get isValid(): boolean {
    return this.percentageTotal === 1;
  }

  /** The new detail gets whatever is not allocated yet. */
  addSelectedCostCodeToDetails(costCodeId: string): void {
    if (!costCodeId || this.details.some((detail) => detail.costCodeId === costCodeId)) return;

    const percentage = roundTo(Math.max(0, 1 - sumBy(this.details, 'percentage')), SHARE_DECIMALS);
    this.details = [...this.details, { costCodeId, percentage }];
  }

  /** Takes 0 to 100. With exactly two details, the other one takes the rest. */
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

  /** Fails when any subject's save is refused. */
  readonly saveTask = task(this, function* (): Flow {
    const { type, idKey } = SUBJECTS[this.options.subjectModelName];
    const details = this.details.map(({ stored, costCodeId, percentage }) => ({
      ...stored,
      cost_code_id: Number(costCodeId),
      percentage,
    }));

    yield* all(
      this.options.subjectIds.map((id) => {
        const allocation = this.allocationOf(id) ?? this.use(Store).create(type, { [idKey]: id });

        return saveValues<CostCodeAllocation>(allocation, { details });
      }),
    );
  });

  readonly destroyTask = task(this, function* (): Flow {
    const allocations = this.options.subjectIds.flatMap((id) => this.allocationOf(id) ?? []);

    yield* all(allocations.map((allocation) => allocation.destroyRecord()));
  });

  private allocationOf(subjectId: string): CostCodeAllocation | undefined {
    return allocationsOf(this.app, { ...this.options, subjectIds: [subjectId] })[0];
  }
}

/** For a form that stays open: each subject has one allocation, which a colleague may be making too. */
export class AllocationRivals extends Owner {
  private readonly check: RivalCheck;

  constructor(
    app: App,
    private readonly subjects: Subjects,
  ) {
    super(app);
    this.check = new RivalCheck(allocationsOf(app, subjects));
  }

  /** To be run before the save. It fails once, if there are allocations that the user has not seen. */
  run(): Flow {
    return this.check.run(
      () => this.load(),
      () => 'Somebody else has allocated cost codes meanwhile. Save once more to put yours in their place.',
    );
  }

  private *load(): Flow<CostCodeAllocation[]> {
    const { subjectModelName, subjectIds } = this.subjects;
    const include = `${SUBJECTS[subjectModelName].type}.${subjectModelName}`;
    yield* this.use(QueryAll).byIds(subjectModelName, subjectIds, { include });

    return allocationsOf(this.app, this.subjects);
  }
}

function allocationsOf(app: App, { subjectModelName, subjectIds }: Subjects): CostCodeAllocation[] {
  const { type, idKey } = SUBJECTS[subjectModelName];

  return app
    .use(Store)
    .peekAll(type)
    .filter((allocation: SubjectIds) => subjectIds.includes(allocation[idKey] ?? ''));
}
