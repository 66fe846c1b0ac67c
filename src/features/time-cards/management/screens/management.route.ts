import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { PageRefresh } from '@data/polling/page-refresh';
import { startPoll } from '@data/polling/poll';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { type Day, validDay } from '@lib/dates/day';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { type Maybe, compact } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { fullWidth } from '@session/layout/container';
import { CUSTOMER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { ManagementLoader } from '../management-loader';
import type { ManagedBillableUnit } from '../records/managed-card';
import type { ManagedPlan } from '../records/managed-plan';

const REFRESH_INTERVAL = 60_000;

export class ManagementScreen extends filteredScreen(
  namedAsWritten({
    jobNameOrNumberQuery: filters.search({ label: 'Job name or number', sentAs: 'q' }),

    ultimateMaterialTypes: recordFilters.baseMaterialType({
      label: 'Material',
      sentAs: 'ultimate_material_types',
    }),
    selectedTruckerId: recordFilters.trucker({ label: 'Trucker', sentAs: 'trucker' }),
    selectedPlannerId: recordFilters.user({ label: 'Planner', sentAs: 'planner' }),
    selectedBusinessUnitId: recordFilters.businessUnit({ label: 'Business unit', sentAs: 'business_unit' }),
  }),
) {
  /** Blank for today. */
  @queryParam({ refreshModel: true, replace: true }) accessor startOn = '';
  @queryParam({ refreshModel: true, replace: true }) accessor endOn = '';
  @queryParam({ refreshModel: true, replace: true }) accessor showOnlyPlansWithStake = true;
  @queryParam({ replace: true }) accessor selectedPlanId = '';
  @queryParam({ replace: true }) accessor selectedServiceTypeUnitOfMeasureId = '';
  @queryParam({ replace: true }) accessor filterPlansByPrevailingWage = false;
  @queryParam({ replace: true }) accessor isShowingTimeSheets = false;
  @queryParam({ replace: true }) accessor hasCostCodeAllocation = '';
  @queryParam({ replace: true }) accessor hasTransaction = '';
  @queryParam({ replace: true }) accessor hasShiftOverlap = '';
  @queryParam({ replace: true }) accessor isTimeCardAudited = '';
  @queryParam({ replace: true }) accessor timeCardStatus = '';
  /** Null until the user has chosen. While it is null, only a phone folds this list, because it would push the plans off the screen. */
  @queryParam({ type: 'boolean', replace: true }) accessor isShowingOpenCards: boolean | null = null;
  @queryParam({ replace: true }) accessor openCardsTab = 'summary';
}

export class ManagementRoute extends Route {
  override screen = this.screenState(ManagementScreen);
  override behaviours = [fullWidth()];

  readonly isCustomers = this.routeName.startsWith(CUSTOMER);

  override modelTask = modelTask(this, function* () {
    const filter = {
      [this.isCustomers ? 'customer' : 'broker']: this.organizationId,
      ...this.screen.filter,
      user_has_stake: this.screen.showOnlyPlansWithStake ? this.use(SessionUser).userId : undefined,
    };
    return yield* this.use(ManagementLoader).loadRange(filter, this.range.startOn, this.range.endOn);
  });

  /** The plan that was in view when the page was last refreshed. */
  @tracked private accessor keptPlanId: string | undefined;

  override activate(): void {
    startPoll(this, { every: REFRESH_INTERVAL }, function* () {
      this.reloadPlans();
    });
  }

  /** Reloads the list, but keeps the plan in view open. Something may be half entered there. */
  readonly reloadPlans = (): void => {
    this.keptPlanId = this.selectedPlan?.id;
    this.modelTask.reload();
  };

  /** Reloads the list and the open panels. */
  readonly reloadAll = (): void => {
    this.use(PageRefresh).trigger();
    this.reloadPlans();
  };

  get range(): { startOn: Day; endOn: Day | null } {
    const { startOn, endOn } = this.screen;

    return {
      startOn: validDay(startOn) ?? this.today,
      endOn: validDay(endOn) ?? null,
    };
  }

  @cached get plans(): ManagedPlan[] {
    const listed = this.modelTask.value?.plans;
    // If a plan was moved to another day, its old shifts are still in the store. They must not keep the plan in this list.
    const shown = this.use(ManagementLoader).heldPlans.filter(
      (plan) => (!listed || listed.has(plan)) && this.isInScope(plan) && this.isChosen(plan),
    );

    return sortBy(
      sortByDescending(shown, ({ startOn, startTime }) => `${startOn ?? ''} ${startTime ?? ''}`),
      (plan) => plan.customer?.companyName?.toLowerCase(),
    );
  }

  get selectedPlan(): ManagedPlan | undefined {
    const planOf = (planId: Maybe<string>) => this.plans.find(({ id }) => id === planId);

    return planOf(this.screen.selectedPlanId) ?? planOf(this.keptPlanId) ?? this.plans[0];
  }

  /** The billable units of the plans in view. Once the user has chosen a unit, only that one is left. */
  get unitOptions(): ManagedBillableUnit[] {
    const chosen = this.screen.selectedServiceTypeUnitOfMeasureId;
    const links = (chosen ? this.use(ManagementLoader).heldPlans : this.plans).flatMap(
      (plan) => plan.jobProductionPlanServiceTypeUnitOfMeasures,
    );

    return sortBy(uniq(compact(links.map((link) => link.serviceTypeUnitOfMeasure))), 'name').filter(
      ({ id }) => !chosen || id === chosen,
    );
  }

  /** Returns the plan's customer, but nothing on a customer's own page, where every plan has the same one. */
  nameCustomer({ customer }: ManagedPlan): Maybe<string> {
    return this.isCustomers ? undefined : customer?.companyName;
  }

  private get today(): Day {
    return this.use(DateTimeFormatter).readersToday();
  }

  get organizationId(): string {
    return this.param(this.isCustomers ? 'customer_id' : 'branch_id');
  }

  private isInScope(plan: ManagedPlan): boolean {
    const { startOn, endOn } = this.range;

    return (
      (this.isCustomers ? plan.customerId : plan.brokerId) === this.organizationId &&
      plan.activeOnDates.some((day) =>
        endOn ? day >= startOn && day <= endOn : day === startOn && day <= this.today,
      ) &&
      (plan.brokerShiftsAccepted.length > 0 || Boolean(plan.customer?.isExpectingCrewRequirementTimeSheets))
    );
  }

  private isChosen(plan: ManagedPlan): boolean {
    const { screen } = this;
    const has = (chosen: string, ids: readonly Maybe<string>[]) => !chosen || ids.includes(chosen);

    return (
      (plan.materialTypeUltimateParentQualifiedNames ?? '').includes(screen.ultimateMaterialTypes) &&
      has(
        screen.selectedTruckerId,
        plan.brokerShiftsAccepted.map((shift) => shift.acceptedTruckerId),
      ) &&
      has(screen.selectedPlannerId, [plan.plannerId]) &&
      has(screen.selectedBusinessUnitId, [plan.businessUnitId]) &&
      has(
        screen.selectedServiceTypeUnitOfMeasureId,
        plan.jobProductionPlanServiceTypeUnitOfMeasures.map((link) => link.serviceTypeUnitOfMeasureId),
      ) &&
      containsText(formatJobLabel(plan), screen.jobNameOrNumberQuery.trim()) &&
      (!screen.filterPlansByPrevailingWage || Boolean(plan.isPrevailingWage)) &&
      (!screen.showOnlyPlansWithStake || plan.currentUserHasStake)
    );
  }
}
