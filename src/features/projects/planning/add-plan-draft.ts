import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { allSettled } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import {
  type PercentageGroup,
  percentageGroupsOf,
  type PlanRevenueItem,
  RevenueItemForm,
} from '@features/plan-editing/revenue-items/revenue-item-form';
import type { PhaseRevenueItem, RevenueItem } from '@features/projects/estimates/estimate-parent';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { daysToPlan, MOST_DAYS, proposedEndDate } from './days-to-plan';
import { PlannedDay } from './planned-day';

type Plan = RecordOf<'job-production-plan'>;

const OPTION_COUNT = 3;

const PLAN_ITEMS = 'job-production-plan-project-phase-revenue-items';
const TEMPLATE_INCLUDES = [
  PLAN_ITEMS,
  `${PLAN_ITEMS}.project-phase-revenue-item`,
  `${PLAN_ITEMS}.project-phase-revenue-item-actuals`,
  `${PLAN_ITEMS}.job-production-plan`,
  `${PLAN_ITEMS}.job-production-plan.project`,
  'broker',
  'project',
  'customer',
].join(',');

export interface AddPlanProps {
  day: Day;
  projectId: string;
  brokerId: string;
  projectRevenueItem: RevenueItem;
  /** The item in its first phase. This is what is planned. */
  phaseItem: PhaseRevenueItem;
  totalPlannedQuantity: number;
  totalQuantityEstimate: Maybe<number>;
  /** Items that are planned with it. The plan gets the same share of the bid of each. */
  additionalProjectPhaseRevenueItems: readonly PhaseRevenueItem[];
}

/** Plans a quantity of a revenue item, on a plan of that day or on a copy of another plan. Each of several days gets a copy. */
export class AddPlanDraft extends ViewState<AddPlanProps> {
  @tracked accessor templateSearchQuery = '';
  @tracked accessor jobProductionPlanId: string | null = null;
  @tracked accessor jobProductionPlanTemplateId: string | null = null;
  @tracked accessor skipCopyCrewRequirementsResource = true;
  @tracked accessor isShowingMultiDayOptions = false;
  @tracked accessor startDate: Day = this.props.day;
  @tracked accessor chosenEndDate: Day | null = null;
  @tracked accessor skipSaturdays = true;
  @tracked accessor skipSundays = true;
  @tracked private accessor chosenIsEnteringPercentage: boolean | undefined;
  @tracked private accessor chosenIsCreatingPlan: boolean | undefined;

  readonly isNew = true;
  readonly form = new RevenueItemForm('', this.props.phaseItem);
  readonly additionalForms = this.props.additionalProjectPhaseRevenueItems.map(
    (item) => new RevenueItemForm('', item),
  );

  /** The quantity that came with the chosen plan. If the user has entered another one, that one stays. */
  private proposedQuantity: number | null = null;

  /** The plans that were made so far. The keys are their days. They stay if the user chooses other days. */
  private readonly plannedDays = new Map<Day, PlannedDay>();

  readonly validations: Validations = validations(this, () => ({
    sourceId: validates.inline(() => this.planPrerequisitesAreMet || 'Choose a plan'),
    quantity: validates.inline(() => this.quantity !== null || 'Must be present'),
    endDate:
      this.isShowingMultiDayOptions &&
      validates.inline(() => {
        if (!this.endDate) return 'Choose the last day';
        if (this.endDate < this.startDate) return 'Must not be before the first day';

        return this.days.length > 0 || `No day is left to plan. At most ${MOST_DAYS} can be planned at once.`;
      }),
  }));

  readonly fetchTemplateOptions = computedTask(
    this,
    () => this.props.brokerId,
    function* (broker): Flow<readonly Plan[]> {
      const queryAll = this.use(QueryAll);
      const filter = { 'is-template': true, broker };
      const ofProject = yield* queryAll.perform('job-production-plan', {
        filter: { ...filter, project: this.props.projectId },
        include: TEMPLATE_INCLUDES,
      });

      return ofProject.length > 0
        ? ofProject
        : yield* queryAll.perform('job-production-plan', { filter, include: TEMPLATE_INCLUDES });
    },
  );

  /**
   * Loads the plans from this day on again. A colleague may have made some since the page was opened, and second plans would double
   * the work.
   */
  private readonly fetchComingPlansTask = task(this, function* (): Flow {
    const { projectId: project, day } = this.props;
    const plans = this.use(QueryAll).perform('job-production-plan', {
      filter: { project, 'is-template': false, 'start-on-min': day },
      include: 'project,customer',
    });

    yield* orIfFailed(plans, undefined);
  });

  override setUp(): void {
    this.fetchComingPlansTask.start();
  }

  /**
   * Whether the item goes on a new plan. Until the user chooses, it does if the project has no plan on this day, or only cancelled
   * ones.
   */
  get isCreatingPlan(): boolean {
    return this.chosenIsCreatingPlan ?? !this.hasPlanOn(this.props.day);
  }

  set isCreatingPlan(isCreating: boolean) {
    this.chosenIsCreatingPlan = isCreating;
  }

  /** The saved plans and templates, without the abandoned ones. */
  private get heldPlans(): readonly Plan[] {
    return this.use(Store)
      .peekAll('job-production-plan')
      .filter((plan) => !plan.isNew && plan.status !== 'abandoned');
  }

  private get plansOfProject(): readonly Plan[] {
    return this.heldPlans.filter((plan) => !plan.isTemplate && plan.projectId === this.props.projectId);
  }

  private hasPlanOn(day: Day): boolean {
    return this.plansOfProject.some((plan) => plan.startOn === day && !plan.isPlanCancelledOrAbandoned);
  }

  get jobProductionPlansOnDay(): Plan[] {
    return this.plansOfProject.filter(
      ({ startOn, jobName }) => startOn === this.props.day && this.matchesSearch(jobName),
    );
  }

  /** The project's latest plans. If any of them have the revenue item, only those are offered. */
  get projectPlanOptions(): Plan[] {
    const plans = this.plansOfProject.filter(
      (plan) => plan.status !== 'cancelled' && this.matchesSearch(plan.templateName || formatJobName(plan)),
    );
    const plansWithItem = plans.filter((plan) =>
      this.props.projectRevenueItem.projectPhaseRevenueItems.some((share) =>
        share.jobProductionPlanProjectPhaseRevenueItems.some((each) => each.jobProductionPlanId === plan.id),
      ),
    );

    return sortByDescending(plansWithItem.length > 0 ? plansWithItem : plans, 'startOn').slice(
      0,
      OPTION_COUNT,
    );
  }

  /** The templates to choose from. Those of the project's own customers come first. */
  get templateOptions(): Plan[] {
    const project = this.use(Store).peek('project', this.props.projectId);
    const customerIds = new Set(project?.customers.map(({ id }) => id));
    const templates = this.heldPlans.filter(
      (plan) =>
        plan.isTemplate &&
        plan.brokerId === this.props.brokerId &&
        this.matchesSearch(plan.templateName || plan.jobName),
    );

    return sortBy(templates, (plan) => (customerIds.has(plan.customerId ?? '') ? 0 : 1)).slice(
      0,
      OPTION_COUNT,
    );
  }

  private matchesSearch(name: Maybe<string>): boolean {
    return !this.templateSearchQuery || containsText(name, this.templateSearchQuery);
  }

  /** Whether there is neither a plan nor a template to make a new plan from, as in a new branch. */
  get hasNothingToCopy(): boolean {
    return !this.templateSearchQuery && this.projectPlanOptions.length + this.templateOptions.length === 0;
  }

  /** The id of the chosen plan or template. */
  get sourceId(): string | null {
    return this.jobProductionPlanId ?? this.jobProductionPlanTemplateId;
  }

  get planPrerequisitesAreMet(): boolean {
    return this.sourceId !== null;
  }

  /** Chooses a plan. A second click on the same plan clears the choice. */
  readonly setJobProductionPlan = (id: string): void => {
    this.isCreatingPlan = false;
    this.jobProductionPlanTemplateId = null;
    this.jobProductionPlanId = this.jobProductionPlanId === id ? null : id;
    this.takeShareOfPlan();
  };

  readonly setJobProductionPlanTemplate = (id: string): void => {
    this.isCreatingPlan = true;
    this.jobProductionPlanId = null;
    this.jobProductionPlanTemplateId = this.jobProductionPlanTemplateId === id ? null : id;
  };

  readonly unsetJobProductionPlanOrTemplate = (): void => {
    this.jobProductionPlanId = null;
    this.jobProductionPlanTemplateId = null;
  };

  get quantity(): number | null {
    return this.form.quantity ? Number(this.form.quantity) : null;
  }

  readonly setQuantity = (quantity: number | null): void => {
    this.form.setQuantity(quantity);
    for (const each of this.additionalForms) each.setQuantityFromPercentage(this.form.share);
  };

  get percentage(): number | null {
    return this.form.share ? roundTo(this.form.share * 100, 2) : null;
  }

  readonly setQuantityFromPercentage = (percent: number | null): void => {
    const share = (percent ?? 0) / 100;
    this.form.setQuantityFromPercentage(share);

    // If the user typed nothing or 0, the first item keeps its quantity. The others then take its share.
    for (const each of this.additionalForms) each.setQuantityFromPercentage(share || this.form.share);
  };

  get isEnteringPercentage(): boolean {
    return this.chosenIsEnteringPercentage ?? this.form.item.bidQuantity !== null;
  }

  readonly setIsEnteringPercentage = (isEntering: boolean): void => {
    this.chosenIsEnteringPercentage = isEntering;
  };

  /** The revenue items of the chosen plan, grouped by the share of the bid that the plan has of each. */
  get percentageGroups(): PercentageGroup[] {
    return percentageGroupsOf(this.planItems);
  }

  private get planItems(): PlanRevenueItem[] {
    return this.use(Store)
      .peekAll('job-production-plan-project-phase-revenue-item')
      .filter((each) => each.jobProductionPlanId === this.sourceId);
  }

  /**
   * Proposes the quantity that the plan has of this item. If it has none yet, proposes the same share as the plan's other items
   * have, because most items of a phase advance at the same pace.
   */
  private takeShareOfPlan(): void {
    if (this.quantity !== null && this.quantity !== this.proposedQuantity) return;

    this.form.restore('');
    const own = this.planItems.find((each) => each.projectPhaseRevenueItemId === this.form.item.id);
    const [group] = this.percentageGroups;
    if (own?.quantity) this.setQuantity(own.quantity);
    else if (group) this.setQuantityFromPercentage(group.share * 100);
    this.proposedQuantity = this.quantity;
  }

  /** The part of the bid that no plan has yet. */
  get unplannedQuantity(): number | null {
    const { totalQuantityEstimate, totalPlannedQuantity } = this.props;

    return totalQuantityEstimate == null ? null : roundTo(totalQuantityEstimate - totalPlannedQuantity, 2);
  }

  get endDate(): Day | undefined {
    return (
      this.chosenEndDate ??
      proposedEndDate(this.startDate, {
        remaining: this.unplannedQuantity,
        perDay: this.quantity ?? 0,
        skipSaturdays: this.skipSaturdays,
        skipSundays: this.skipSundays,
      })
    );
  }

  get days(): Day[] {
    return daysToPlan(this.startDate, this.endDate, this);
  }

  /** Whether the project already has a plan on this day. Days that were tried before do not count, because they may have this one. */
  makesSecondPlanOn(day: Day): boolean {
    return !this.plannedDays.has(day) && this.hasPlanOn(day);
  }

  *save(): Flow {
    yield* this.isShowingMultiDayOptions ? this.saveDays() : this.saveDay();
  }

  /** Puts all items on the chosen plan, or on a new copy. */
  private *saveDay(): Flow {
    const day = this.plannedDayOf(this.props.day);
    const planId = this.jobProductionPlanId ?? (yield* day.copy(this.copyOptions));

    yield* day.fill(planId, [this.form, ...this.additionalForms]);
  }

  /** Makes a copy for each day, all at once. If some are refused, the others still get their item. */
  private *saveDays(): Flow {
    const { copyOptions, days } = this;
    const { item, quantity } = this.form;

    // Keeps the proposed last day. Each plan that is made would bring it forward, and the next try would miss the refused days.
    this.chosenEndDate = this.endDate ?? null;

    const runs = days.map((day) => {
      const planned = this.plannedDayOf(day);

      return spawn(this.use(Store), function* (): Flow {
        yield* planned.fill(yield* planned.copy(copyOptions), [{ item, quantity }]);
      });
    });
    const failures = (yield* allSettled(runs)).flatMap((outcome, index) =>
      outcome.state === 'failed' ? { day: days[index], failure: outcome.error } : [],
    );

    if (failures.length > 0)
      throw new ServerError(
        failures.flatMap(({ day, failure }) =>
          errorObjectsOf(failure).map((error) => ({
            ...error,
            detail: `${formatDay(day, 'ddd, MMM D')}: ${error.detail}`,
          })),
        ),
      );
  }

  private get copyOptions() {
    const { sourceId, skipCopyCrewRequirementsResource } = this;

    return { sourceId: sourceId ?? '', projectId: this.props.projectId, skipCopyCrewRequirementsResource };
  }

  private plannedDayOf(day: Day): PlannedDay {
    const planned = this.plannedDays.get(day) ?? new PlannedDay(day, this.use(Store));
    this.plannedDays.set(day, planned);

    return planned;
  }
}
