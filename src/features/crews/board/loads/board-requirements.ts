import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { fewAtOnce } from '@data/loading/few-at-once';
import { orIfFailed } from '@data/loading/or-if-refused';
import { rereadOthers } from '@data/loading/reread-others';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { Store } from '@data/store/store';
import { queryRequirements, type RequirementFilter } from '@features/plans/crew-clashes/query-requirements';
import type { Day } from '@lib/dates/day';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { CrewBoard } from '../board';

const SCROLL_PAUSE_MS = 300;
const IDS_PER_QUERY = 100;

/** The requirements of the visible plans, filled and open. */
export class BoardRequirements extends BoardPart<CrewBoard> {
  @tracked accessor isShowingOverRequested = false;

  private readonly assigned = new IncrementalLoad(this);
  @tracked private accessor loadedCustomersAndDays = '';
  private resourcePressureLoadedOnDays: readonly Day[] = [];

  /** False until the crews have loaded. Before that, every plan would seem to have no crew. */
  get hasAssigned(): boolean {
    return (
      this.loadedCustomersAndDays === this.customersAndDays ||
      this.fetchAssignedRequirementsTask.serverErrors.length > 0
    );
  }

  override setUp(): void {
    const { plans, rows, viewport } = this.board;

    this.watch(() => [this.board.customerIds, this.board.range], this.fetchAssignedRequirementsTask.start);
    this.watch(
      () => this.board.customerIds,
      () => (this.resourcePressureLoadedOnDays = []),
    );
    this.watch(
      () => [viewport.visibleDays, this.board.customerIds, this.isShowingOverRequested],
      this.fetchAllRequirementsOnDayTask.start,
    );
    this.watch(
      () => ({
        planIds: plans.areListed ? plans.jobProductionPlans.map(({ id }) => id) : [],
        classificationIds: rows.selectedClassificationIds,
      }),
      ({ planIds, classificationIds }) => this.fetchRequirementsTask.start(planIds, classificationIds),
    );
  }

  /** Loads the requirements of the visible classifications, with the open ones. */
  readonly fetchRequirementsTask = task(
    this,
    { policy: 'restartable' },
    function* (planIds: readonly string[], classificationIds: readonly string[]): Flow {
      const { crewType } = this.board.screen;
      if (planIds.length === 0 || classificationIds.length === 0) return;

      const classifications = classificationIds.map((id) => `${capitalize(crewType)}Classification|${id}`);

      yield* fewAtOnce(
        chunk(planIds, IDS_PER_QUERY).map((batch) => () => {
          const [plans, wanted] = [new Set<unknown>(batch), new Set<unknown>(classificationIds)];

          return this.queryAndReread(
            { job_production_plan: batch.join(','), resource_classification: classifications.join(',') },
            crewType === 'equipment' ? 'equipment' : 'labor',
            (each) => plans.has(each.jobProductionPlanId) && wanted.has(each.classificationId),
          );
        }),
      );
    },
  );

  /** Loads all filled requirements once for these customers and days, and then only changed ones. */
  readonly fetchAssignedRequirementsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { customersAndDays } = this;
    if (this.board.customerIds.length === 0) return;

    yield* this.assigned.load(customersAndDays, (changes) => this.fetchAssigned(changes));
    this.loadedCustomersAndDays = customersAndDays;
  });

  /** Loads all requirements again. Loading only the changes would miss places that a colleague has emptied. */
  reloadAll(): void {
    this.assigned.forget();
    this.fetchAssignedRequirementsTask.start();
    this.resourcePressureLoadedOnDays = [];
    this.fetchAllRequirementsOnDayTask.start();
  }

  /** Loads all requirements of the visible days, so that their headings can say where people or machines are short. */
  readonly fetchAllRequirementsOnDayTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { customerIds, viewport } = this.board;
    if (customerIds.length === 0) return;

    yield* sleep(SCROLL_PAUSE_MS);
    if (!this.isShowingOverRequested) return;

    const { visibleDays } = viewport;
    const days = visibleDays.filter((day) => !this.resourcePressureLoadedOnDays.includes(day));
    if (days.length === 0) return;

    // Loads all people. The rows may have only one business unit, but people of other units can do this work, too.
    const laborers = this.use(LaborerLoader);
    yield* all(customerIds.map((id) => laborers.forCustomer(id).load()));

    // The branch lends its people and machines to its customers.
    const { branchId } = this.use(NavHierarchy);
    const machines = this.use(EquipmentLoader).forOwner(branchId && `Broker|${branchId}`);
    yield* orIfFailed(all([laborers.forBranch(branchId).load(), machines.load()]), []);

    const filter = {
      start_on_effective_min: days[0],
      start_on_effective_max: days.at(-1),
      customer: customerIds.join(','),
    };
    const isOfDays = ({ startOnEffective: day }: AssignableRequirement) => !!day && days.includes(day);
    yield* this.queryAndReread(filter, 'labor', isOfDays);
    yield* this.queryAndReread(filter, 'equipment', isOfDays);

    this.resourcePressureLoadedOnDays = uniq([...this.resourcePressureLoadedOnDays, ...visibleDays]);
  });

  private *fetchAssigned({ 'updated-at-min': since }: Changes): Flow {
    const { customerIds, range } = this.board;
    const filter = {
      start_on_effective_min: range.startOn,
      start_on_effective_max: range.endOn,
      customer: customerIds.join(','),
      has_resource: true,
    };

    yield* all(
      (['equipment', 'labor'] as const).map((kind): Run<unknown> =>
        since
          ? this.queryRequirements({ ...filter, updated_at_min: since }, kind)
          : this.queryAndReread(filter, kind, ({ isAssigned }) => isAssigned),
      ),
    );
  }

  /**
   * Loads requirements. The crew calendar may have loaded some that a colleague has emptied or removed since. So this reads
   * those of the visible plans again that pass the test, but that the query does not return.
   */
  private queryAndReread(
    filter: RequirementFilter,
    kind: CrewType,
    test: (requirement: AssignableRequirement) => boolean,
  ): Run<void> {
    return spawn(this, function* () {
      const returned = yield* this.queryRequirements(filter, kind);
      const plans = new Set(this.board.plans.jobProductionPlans);
      const held: readonly AssignableRequirement[] = this.use(Store).peekAll(
        `crew-assignment-only.${kind}-requirement`,
      );
      const shown = held.filter(
        (each) => test(each) && each.jobProductionPlan && plans.has(each.jobProductionPlan),
      );

      yield* rereadOthers({ shown, returned }, (ids) => this.queryRequirements({ id: ids.join(',') }, kind));
    });
  }

  private get customersAndDays(): string {
    return JSON.stringify([this.board.customerIds, this.board.range]);
  }

  *reloadForPlans(planIds: readonly string[]): Flow {
    const filter = { job_production_plan: planIds.join(',') };

    yield* all([this.queryRequirements(filter, 'labor'), this.queryRequirements(filter, 'equipment')]);
  }

  queryRequirements(filter: RequirementFilter, kind: CrewType): Run<AssignableRequirement[]> {
    return queryRequirements(this, filter, kind);
  }
}
