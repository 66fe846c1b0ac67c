import { errorObjectsOf, refusal, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { failuresOf } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { saveEach } from '@features/projects/figures/save-each';
import { without } from '@lib/lists/membership';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { randomId } from '@lib/text/random-id';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Changes } from '@ui/forms/changes';
import { draftOf } from '@ui/forms/draft';
import { RivalCheck } from '@ui/forms/rival-check';

type RevenueActual = RecordOf<'project-phase-revenue-item-actual'>;
type CostActual = RecordOf<'project-phase-cost-item-actual'>;
type CostItem = RecordOf<'project-phase-cost-item'>;

export const MOST_REPEATS = 100;

const REVENUE_INCLUDES =
  'project-phase-revenue-item,job-production-plan,job-production-plan-project-phase-revenue-item';
const COST_INCLUDES =
  'project-phase-cost-item,project-phase-revenue-item-actual,job-production-plan-project-phase-revenue-item,job-production-plan,cost-code-allocation';

/** A row of the form: the actual costs of one cost item. */
export class CostItemActualForm {
  @tracked accessor quantity: number | null = null;
  @tracked accessor pricePerUnitExplicit: number | null = null;
  @tracked accessor model: CostActual | undefined;
  /** Why the last save did not save this row. */
  @tracked accessor error: string | undefined;

  readonly key = randomId();
  private readonly changes = Changes.of(this, ['quantity', 'pricePerUnitExplicit']);

  constructor(
    readonly costItem: CostItem,
    from?: { quantity: Maybe<number>; pricePerUnitExplicit: Maybe<number> },
    model?: CostActual,
  ) {
    this.quantity = from?.quantity ?? null;
    this.pricePerUnitExplicit = from?.pricePerUnitExplicit ?? null;
    this.model = model;
    this.changes.settle();
  }

  *save(projectPhaseRevenueItemActual: RevenueActual): Flow {
    const { model, costItem, quantity, pricePerUnitExplicit } = this;
    this.error = undefined;

    if (quantity === null) {
      if (!model && pricePerUnitExplicit === null) return;

      this.error = 'Must be present';
      throw refusal('A cost has no quantity. Enter one, or remove its row.');
    }
    const changes = this.changes.to(model);
    if (isEmptyObject(changes)) return;

    const actual =
      model ??
      costItem.use(Store).create('project-phase-cost-item-actual', {
        projectPhaseCostItem: costItem,
        projectPhaseRevenueItemActual,
      });

    try {
      this.model = yield* saveValues(actual, changes, { include: COST_INCLUDES });
      this.changes.settle();
    } catch (failure) {
      this.error = 'Not saved';
      throw failure;
    }
  }
}

export interface ActualsDraftProps {
  projectPhaseRevenueItemId: string;
  jobProductionPlanProjectPhaseRevenueItemId?: Maybe<string>;
  plan: RecordOf<'job-production-plan'> | undefined;
  actual: RevenueActual | undefined;
  costItems: readonly CostItem[];
  costActuals: readonly CostActual[];
}

/** Edits how much of a phase's revenue item was produced, and what that cost. */
export class ActualsDraft extends draftOf(
  'project-phase-revenue-item-actual',
  ['quantity', 'revenueDate', 'quantityStrategyExplicit'],
  {
    from: ({ actual }: ActualsDraftProps) => actual,
  },
) {
  @tracked accessor rows: readonly CostItemActualForm[] = this.props.costItems.flatMap((item) => {
    const actuals = this.props.costActuals.filter((actual) => actual.projectPhaseCostItemId === item.id);

    return actuals.length > 0
      ? actuals.map((actual) => new CostItemActualForm(item, actual, actual))
      : [new CostItemActualForm(item)];
  });

  /** The saved record. Kept after a refusal, so that the next try does not create a second one. */
  private actual = this.props.actual;
  private readonly toDestroy = new Set<CostActual>();
  private readonly rivals = new RivalCheck(this.use(Store).peekAll('project-phase-revenue-item-actual'));

  override setUp(): void {
    if (this.props.plan) this.revenueDate = this.props.plan.startOn;
  }

  /** Replaces the row by `count` rows with the same values. */
  repeat(row: CostItemActualForm, count: number | null): void {
    if (count === 0) this.remove(row);
    if (count === null || count < 2) return;

    const copies = Array.from({ length: count - 1 }, () => new CostItemActualForm(row.costItem, row));
    this.rows = [...this.rows, ...copies];
  }

  /** Removes the row. If it is the cost item's last one, an empty row takes its place. */
  remove(row: CostItemActualForm): void {
    const others = without(this.rows, row);

    if (row.model) this.toDestroy.add(row.model);
    this.rows = others.some(({ costItem }) => costItem === row.costItem)
      ? others
      : [...others, new CostItemActualForm(row.costItem)];
  }

  *save(): Flow {
    try {
      if (this.rows.some(({ quantity }) => quantity !== null)) {
        const actual = yield* this.saveRevenue();
        yield* saveEach([() => this.saveRows(actual), () => this.destroyRemoved()]);
      } else {
        // No costs depend on the quantity, so the removals go on even if it is refused.
        yield* saveEach([() => this.saveRevenueAndRows(), () => this.destroyRemoved()]);
      }
    } finally {
      this.use(ProjectFigures).actualsChanged();
    }
  }

  private *saveRevenueAndRows(): Flow {
    yield* this.saveRows(yield* this.saveRevenue());
  }

  private *saveRevenue(): Flow<RevenueActual> {
    const { projectPhaseRevenueItemId, jobProductionPlanProjectPhaseRevenueItemId, plan } = this.props;
    if (!this.actual && plan) yield* this.checkRivals(projectPhaseRevenueItemId, plan.id);

    const actual =
      this.actual ??
      this.use(Store).create('project-phase-revenue-item-actual', {
        projectPhaseRevenueItemId,
        jobProductionPlanProjectPhaseRevenueItemId,
        jobProductionPlanId: plan?.id,
      });

    this.actual = yield* saveValidValues(actual, this.changesTo(actual), { include: REVENUE_INCLUDES });
    return this.actual;
  }

  /** Fails once if a colleague has entered the same item on the same plan, because it could count twice. */
  private checkRivals(item: string, plan: string): Flow {
    return this.rivals.run(
      () =>
        this.use(QueryAll).perform('project-phase-revenue-item-actual', {
          filter: { project_phase_revenue_item: item, job_production_plan: plan },
          // The plan's page shows them at once. Without their costs, it would show too much profit.
          include: 'created-by,project-phase-cost-item-actuals',
        }),
      (theirs) =>
        `Somebody else has entered ${formatNumber(sumBy(theirs, 'quantity'))} for this plan meanwhile. Save once more to add yours to it.`,
    );
  }

  private *saveRows(actual: RevenueActual): Flow {
    yield* this.runAtOnce(this.rows.map((row) => () => row.save(actual)));
  }

  private *destroyRemoved(): Flow {
    const { toDestroy } = this;

    yield* this.runAtOnce(
      [...toDestroy].map(
        (actual) =>
          function* (): Flow {
            yield* actual.destroyRecord();
            toDestroy.delete(actual);
          },
      ),
    );
  }

  private *runAtOnce(steps: readonly (() => Flow)[]): Flow {
    const failures = yield* failuresOf(steps.map((step) => spawn(this.use(Store), step)));

    if (failures.length > 0) throw new ServerError(errorObjectsOf(failures));
  }
}
