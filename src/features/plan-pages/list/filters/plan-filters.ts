import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { PlanFilterDefaults } from '@features/plans/navigation/plan-filter-defaults';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import type { Option } from '@ui/selects/option';
import { FILTER_KEYS, type FilterInfo, namesOptionsOf, optionsOf, valuesOf } from './filter-options';
import { PLAN_FLAGS } from './plan-flags';
import { OPTION_KINDS, type OptionKind, type PlanSelections } from './plan-selections';

type PlanTest = (plan: SummaryPlan) => boolean;

/** Filters plans by the user's selections, and knows the options of each filter. */
export class PlanFilters {
  @tracked private accessor filterInfo: FilterInfo | null = null;

  constructor(
    private readonly owner: Owner,
    readonly selections: PlanSelections,
    private readonly plans: () => readonly SummaryPlan[],
  ) {}

  optionsOf(kind: OptionKind): Option<string>[] {
    return optionsOf(kind, this.filterInfo, this.plans);
  }

  get colorOptions(): string[] {
    return [...new Set(this.plans().flatMap((plan) => plan.colorHex ?? []))];
  }

  @cached get filteredJobProductionPlans(): SummaryPlan[] {
    const { tests } = this;

    return this.plans().filter((plan) => tests.every((test) => test(plan)));
  }

  /** Loads the options. If the server refuses, this returns false, and the earlier options stay. */
  *fetchOptions(scopeFilters: Record<string, string>): Flow<boolean> {
    const info = this.owner
      .use(Store)
      .create('job-production-plan-model-filter-info', { scopeFilters, filterKeys: FILTER_KEYS.join(',') });
    const isSaved = yield* trySave(info);
    if (isSaved) this.filterInfo = info;

    return isSaved;
  }

  /**
   * Clears selections that the server does not offer any more. The loaded plans cannot tell this, because some may be missing.
   * Returns whether there were any.
   */
  unsetUnmatchedFilters(): boolean {
    let hasCleared = false;

    for (const kind of OPTION_KINDS.filter((each) => namesOptionsOf(each, this.filterInfo))) {
      const offered = new Set(this.optionsOf(kind).map(({ value }) => value));

      for (const entry of this.selections.selected(kind)) {
        if (offered.has(entry)) continue;

        this.selections.toggle(kind, entry);
        hasCleared = true;
      }
    }
    return hasCleared;
  }

  /**
   * Fills empty filters with the defaults that the user has saved on this device. Returns false if these could not be loaded.
   */
  *selectDefaults(branchId: string): Flow<boolean> {
    const { selections } = this;
    const defaults = this.owner.use(PlanFilterDefaults);
    const fill = (kind: OptionKind, values: readonly string[]) => {
      if (values.length > 0 && selections.selected(kind).length === 0) selections.set(kind, values);
    };

    const unitIds = yield* defaults.businessUnitIds(branchId);
    if (!unitIds) return false;

    fill('businessUnits', unitIds);
    fill('materialTypes', defaults.materialTypes);
    return true;
  }

  private get tests(): PlanTest[] {
    const { selections } = this;
    const { rejectedCustomerIds } = selections;
    const [statuses, flags] = [selections.selected('statuses'), selections.selected('others')];
    const color = selections.params.filterValue('colorHex');
    const ticketMaker = selections.params.filterValue('ticketMaker');

    return [
      (plan) => !color || plan.colorHex === color,
      (plan) => !rejectedCustomerIds.includes(plan.customerId ?? ''),
      (plan) => statuses.length === 0 || statuses.includes(plan.status ?? ''),
      (plan) => hasTicketMaker(plan, ticketMaker),
      ...OPTION_KINDS.flatMap((kind) => this.testFor(kind) ?? []),
      ...PLAN_FLAGS.filter(({ attribute }) => flags.includes(attribute)).map(({ holdsFor }) => holdsFor),
    ];
  }

  /**
   * Returns undefined if the filter lets every plan through. This is so if all options are selected: then plans without any of
   * them show, too.
   */
  private testFor(kind: OptionKind): PlanTest | undefined {
    const selected = this.selections.selected(kind);
    if (selected.length === 0) return undefined;

    const options = this.optionsOf(kind);
    if (options.length > 0 && options.every(({ value }) => selected.includes(value))) return undefined;

    return (plan) => valuesOf(kind, plan).some((value) => selected.includes(value));
  }
}

function hasTicketMaker(plan: SummaryPlan, maker: string): boolean {
  if (maker !== 'user' && maker !== 'material_site') return true;

  return plan.jobProductionPlanMaterialTypes.some(
    (material) => material.isUserTicketMaker === (maker === 'user'),
  );
}
