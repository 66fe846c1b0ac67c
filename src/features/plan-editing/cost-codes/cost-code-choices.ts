import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact, type Maybe } from '@lib/values/presence';
import { costCodeLabel } from '@records/cost-codes/cost-code-label';
import type { Option } from '@ui/selects/option';
import { type ImportedCostCode, importedCostCodeOptions } from './imported-cost-codes';
import type { CostCodeChoice } from './plan-cost-codes';

type CostCode = RecordOf<'cost-code'>;

const SEARCH_PAUSE = 300;
const EARLIER_PLANS = 5;

/** The cost codes that a plan's work can be charged to, in groups. They are loaded when the list is opened. */
export class CostCodeChoices extends ViewState<PlanEditorProps> {
  @tracked private accessor query = '';

  get options(): Option<CostCodeChoice>[] {
    const onPlan = optionsOf(this.planCostCodes, 'On this plan');
    const options = this.isGathering
      ? onPlan
      : [...uniqBy([...onPlan, ...this.customerOptions], 'value'), ...this.importedOptions];

    return options.filter(({ label }) => containsText(label, this.query));
  }

  get isLoading(): boolean {
    const isWaitingForImport = this.fetchImportedTask.isRunning && this.options.length === 0;

    return this.getCostCodesTask.isRunning || this.isGathering || isWaitingForImport;
  }

  get errors(): ErrorObject[] {
    return [this.getCostCodesTask, this.fetchHistoricalTask, this.fetchImportedTask].flatMap(
      ({ serverErrors }) => serverErrors,
    );
  }

  readonly open = (): void => {
    const { jobNumber } = this.props.plan;
    const isKnown = this.fetchImportedTask.lastValue?.jobNumber === jobNumber && this.errors.length === 0;
    if (!jobNumber || isKnown) return;

    this.fetchImportedTask.start(jobNumber);
    this.fetchHistoricalTask.start(jobNumber);
  };

  readonly search = (text: string): void => {
    this.query = text.trim();
    this.getCostCodesTask.start(this.query);
  };

  readonly retry = (): void => {
    this.open();
    this.search(this.query);
  };

  private readonly getCostCodesTask = task(this, { policy: 'restartable' }, function* (q: string): Flow<
    readonly CostCode[]
  > {
    if (q) yield* sleep(SEARCH_PAUSE);

    const onPlan = this.planCostCodes.map(({ id }) => id).join(',');

    return yield* this.use(QueryAll).perform('cost-code', {
      filter: { 'not-id': onPlan || undefined, customer: this.props.plan.customerId, 'is-active': true, q },
      sort: 'code',
      include: 'customer',
    });
  });

  private readonly fetchHistoricalTask = task(
    this,
    { policy: 'restartable' },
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

  private readonly fetchImportedTask = task(this, { policy: 'restartable' }, (jobNumber: string) =>
    saveValues(this.use(Store).create('job-cost-code-reference'), { jobNumber }),
  );

  /**
   * True until the customer's groups have been loaded. They show together, because otherwise rows would move while the user
   * clicks. The imported group comes last, so nobody has to wait for the outside system, which may be slow.
   */
  private get isGathering(): boolean {
    const isFirstSearch = this.getCostCodesTask.isRunning && !this.getCostCodesTask.lastValue;

    return isFirstSearch || this.fetchHistoricalTask.isRunning;
  }

  private get planCostCodes(): CostCode[] {
    return compact(
      this.use(PlanParts)
        .costCodes(this.props.plan.id)
        .value?.map((link) => link.costCode),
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
    if (!entries) return [];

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
