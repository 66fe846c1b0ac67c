import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact, type Maybe } from '@lib/values/presence';
import { costCodeLabel } from '@records/cost-codes/cost-code-label';
import { ProjectCostCodes } from '@records/option-lists/project-cost-codes';
import type { Option } from '@ui/selects/option';
import { importCostCode, type ImportedCostCode, importedCostCodeOptions } from './imported-cost-codes';
import { linkCostCode } from './plan-cost-codes';

type CostCode = RecordOf<'cost-code'>;

/** The id of a cost code, or one that is still to be imported. */
export type CostCodeChoice = string | ImportedCostCode;

export interface CostCodeChoicesProps {
  plan: Plan;
  value: Maybe<string>;
  /** Called once the cost code is on the plan. */
  onChange: (costCodeId: string | null) => void;
  excludeCostCodesIds?: readonly string[];
}

const SEARCH_PAUSE = 300;
const EARLIER_PLANS = 5;

/** What a plan's work can be charged to, and the steps that a pick takes before it can be used. */
export class CostCodeChoices extends ViewState<CostCodeChoicesProps> {
  @tracked private accessor query = '';

  /** Such a plan takes only its project's cost codes. */
  get shouldUseProjectCostCodes(): boolean {
    return !!this.props.plan.projectId && !!this.props.plan.isValidatingProjectCostCodes;
  }

  get options(): Option<CostCodeChoice>[] {
    const { excludeCostCodesIds = [] } = this.props;
    const others = this.shouldUseProjectCostCodes ? this.projectOptions : this.customerOptions;
    const known = uniqBy(
      [...optionsOf(this.planCostCodes, 'On this plan'), ...(this.isGathering ? [] : others)],
      'value',
    );

    return [
      ...known.filter(({ value }) => !excludeCostCodesIds.includes(value)),
      ...(this.isGathering ? [] : this.importedOptions),
    ].filter(({ label }) => containsText(label, this.query));
  }

  get isLoading(): boolean {
    return this.getCostCodesTask.isRunning || this.isGathering || !!this.projectCostCodes?.isLoading;
  }

  get failure(): string | undefined {
    return [...this.getCostCodesTask.serverErrors, ...(this.projectCostCodes?.errors ?? [])][0]?.detail;
  }

  readonly open = (): void => {
    if (this.shouldUseProjectCostCodes) return this.projectCostCodes?.retry();

    const { jobNumber } = this.props.plan;
    if (!jobNumber) return;

    if (this.fetchImportedTask.lastValue?.jobNumber !== jobNumber) this.fetchImportedTask.start(jobNumber);
    if (!this.fetchHistoricalTask.lastValue) this.fetchHistoricalTask.start(jobNumber);
  };

  readonly search = (text: string): void => {
    this.query = text.trim();
    if (!this.shouldUseProjectCostCodes) this.getCostCodesTask.start(this.query);
  };

  readonly setCostCodeTask = task(
    this,
    { policy: 'enqueue' },
    function* (choice: CostCodeChoice | null): Flow {
      const { plan } = this.props;
      if (choice === null) return this.props.onChange(null);

      const id = typeof choice === 'string' ? choice : (yield* importCostCode(plan, choice))?.id;
      if (!id || id === this.props.value) return;

      if (yield* linkCostCode(plan, id)) this.props.onChange(id);
    },
  );

  private readonly getCostCodesTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (q: string): Flow<readonly CostCode[]> {
      if (q) yield* sleep(SEARCH_PAUSE);

      const onPlan = this.planCostCodes.map(({ id }) => id).join(',');

      return yield* this.use(QueryAll).perform('cost-code', {
        filter: { 'not-id': onPlan || undefined, customer: this.props.plan.customerId, 'is-active': true, q },
        sort: 'code',
        include: 'customer',
      });
    },
  );

  private readonly fetchHistoricalTask = task(
    this,
    { policy: 'restartable', captureErrors: true, prefix: 'history' },
    function* (jobNumber: string): Flow<CostCode[]> {
      const { customerId, startOn } = this.props.plan;
      const plans = yield* this.use(Store).query('job-production-plan', {
        filter: { customer: customerId, jobNumber, 'start-on-max': startOn },
        sort: '-start-on',
        include: 'job-production-plan-cost-codes.cost-code',
        page: { limit: EARLIER_PLANS },
      });

      return compact(plans.flatMap((plan) => plan.jobProductionPlanCostCodes).map((link) => link.costCode));
    },
  );

  private readonly fetchImportedTask = task(this, { policy: 'restartable' }, function* (jobNumber: string) {
    return yield* saveValues(this.use(Store).create('job-cost-code-reference'), { jobNumber });
  });

  /** The groups come from three requests. They show together, so that no row moves from under the pointer. */
  private get isGathering(): boolean {
    const isFirstSearch = this.getCostCodesTask.isRunning && !this.getCostCodesTask.lastValue;

    return isFirstSearch || this.fetchHistoricalTask.isRunning || this.fetchImportedTask.isRunning;
  }

  private get planCostCodes(): CostCode[] {
    return compact(
      this.use(PlanParts)
        .costCodes(this.props.plan.id)
        .value?.map((link) => link.costCode),
    );
  }

  private get projectCostCodes() {
    const { projectId, customerId } = this.props.plan;

    return this.shouldUseProjectCostCodes
      ? this.use(ProjectCostCodes).forProject(projectId, customerId)
      : undefined;
  }

  private get projectOptions(): Option<string>[] {
    return (this.projectCostCodes?.value ?? []).flatMap(({ costCodeId, costCodeLabel: label }) =>
      costCodeId ? { value: costCodeId, label, group: 'Project' } : [],
    );
  }

  private get customerOptions(): Option<string>[] {
    const historical = this.fetchHistoricalTask.lastValue?.filter(({ isActive }) => isActive);

    return [
      ...optionsOf(historical, 'Used on this job before'),
      ...optionsOf(this.getCostCodesTask.lastValue, 'Customer'),
    ];
  }

  private get importedOptions(): Option<ImportedCostCode>[] {
    const reference = this.fetchImportedTask.lastValue;
    const entries = reference?.costCodesAttributes?.cost_codes_details;
    if (!entries || this.shouldUseProjectCostCodes) return [];

    return importedCostCodeOptions(entries, this.planCostCodes).map((value) => ({
      value,
      label: costCodeLabel(value.code, value.description),
      group: `Imported Options (via ${reference.sourceDescription})`,
    }));
  }
}

function optionsOf(costCodes: Maybe<readonly CostCode[]>, group: string): Option<string>[] {
  return (costCodes ?? []).map(({ id, label }) => ({ value: id, label, group }));
}
