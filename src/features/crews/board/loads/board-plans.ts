import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BoardPart } from '@core/views/board-part';
import { fewAtOnce } from '@data/loading/few-at-once';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { CREW_PLAN, type CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { chunk } from '@lib/lists/chunk';
import { commaListIncludes } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';
import { CALLED_OFF_STATUSES, OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import type { CrewBoard } from '../board';

const IDS_PER_RECHECK = 50;
const IDS_PER_QUERY = 100;

// Crews are loaded separately, because a crew can change without its plan.
const INCLUDES = [
  'customer',
  'planner',
  'project-manager',
  'business-unit',
  'project',
  'job-site',
  'material-sites',
  'job-production-plan-material-types.material-type',
];

type Filter = Readonly<Record<string, unknown>>;

/** The plans of the board's customers and days, and which of them pass its filters. */
export class BoardPlans extends BoardPart<CrewBoard> {
  /** True once the ids of the plans are known. The crews load from then on, while the rest of the plans still loads. */
  @tracked accessor areListed = false;

  fetchPlansTask = modelTask(this, function* (): Flow<readonly CrewPlan[]> {
    const { customerIds, range, screen } = this.board;
    this.areListed = false;
    if (customerIds.length === 0) return [];

    yield* this.queryPlans({
      start_on_min: range.startOn,
      start_on_max: range.endOn,
      customer: customerIds.join(','),
      is_template: false,
      ...(screen.projectManager && { project_manager: screen.projectManager }),
      ...(screen.planner && { planner: screen.planner }),
      ...(screen.businessUnit && { businessUnit: screen.businessUnit }),
      ...(screen.materialType && { ultimateMaterialTypes: screen.materialType }),
      // The server leaves out abandoned plans unless a query names that status.
      ...(screen.status === 'abandoned' && { status: 'abandoned' }),
    });
    this.areListed = true;

    const ids = this.jobProductionPlans.map(({ id }) => id);
    yield* fewAtOnce<unknown>([
      ...chunk(ids, IDS_PER_QUERY).map((batch) => () => this.fetchPlanMeta(batch)),
      // Asks for the loaded plans by id. The list leaves out plans that were abandoned, and they must disappear from the board.
      ...chunk(ids, IDS_PER_RECHECK).map(
        (batch) => () => this.queryPlans({ id: batch.join(','), status: 'abandoned' }),
      ),
    ]);
    return this.jobProductionPlans;
  });

  /** Reloads plans for a dialog. It goes on when the dialog closes. */
  readonly reloadTask = task(this, function* (ids: readonly string[]): Flow {
    yield* this.reloadPlans(ids);
  });

  override setUp(): void {
    const { screen } = this.board;

    this.watch(
      () => [
        this.board.customerIds,
        this.board.range,
        screen.projectManager,
        screen.planner,
        screen.businessUnit,
        screen.materialType,
        screen.status === 'abandoned',
      ],
      this.fetchPlansTask.reload,
    );
  }

  /** The plans of the visible days that have the chosen status. */
  @cached get jobProductionPlans(): CrewPlan[] {
    const { customerIds, range, screen } = this.board;
    const isWanted = ({ status }: CrewPlan) =>
      screen.status === 'all' ? !CALLED_OFF_STATUSES.has(status) : status === screen.status;

    return this.use(Store)
      .peekAll(CREW_PLAN)
      .filter(
        (plan) =>
          !plan.isTemplate &&
          isWanted(plan) &&
          customerIds.includes(plan.customerId ?? '') &&
          !!plan.startOn &&
          range.startOn <= plan.startOn &&
          plan.startOn <= range.endOn,
      );
  }

  /** The plans that pass all filters. A set, because every cell looks up its own plans in it. */
  @cached get filtered(): ReadonlySet<CrewPlan> {
    const { colorHex, direction, window, project, projectManager, planner, businessUnit, materialType } =
      this.board.screen;
    const allows = (chosen: string, value: Maybe<string>) => !chosen || chosen === value;

    return new Set(
      this.jobProductionPlans.filter(
        (plan) =>
          allows(colorHex, plan.colorHex) &&
          (!direction ||
            direction === 'all' ||
            (direction === 'inbound' ? plan.isInbound : plan.isOutbound)) &&
          (!window || window === 'all' || plan.isNightJob === (window !== 'day')) &&
          allows(project, plan.projectId) &&
          allows(projectManager, plan.projectManagerId) &&
          allows(planner, plan.plannerId) &&
          allows(businessUnit, plan.businessUnitId) &&
          (!materialType || commaListIncludes(plan.materialTypeUltimateParentQualifiedNames, materialType)),
      ),
    );
  }

  /** Reloads these plans and their crews. Call this after they have changed. */
  *reloadPlans(ids: readonly string[]): Flow {
    const { requirements } = this.board;

    for (const batch of chunk(ids, IDS_PER_QUERY)) {
      yield* this.queryPlans({ id: batch.join(','), ...OF_ANY_STATUS });
      yield* requirements.reloadForPlans(batch);
      yield* this.fetchPlanMeta(batch);
    }
  }

  private queryPlans(filter: Filter): Run<CrewPlan[]> {
    return this.use(QueryAll).perform(CREW_PLAN, { filter, include: INCLUDES });
  }

  /** Loads how far the crew and the shifts of each plan are. */
  private *fetchPlanMeta(ids: readonly string[]): Flow {
    const plans = yield* this.use(QueryAll).perform(CREW_PLAN, {
      filter: { id: ids.join(',') },
      include: 'job-schedule-shifts,project',
      meta: {
        job_production_plan: 'crew_requirement_counts,-default',
        job_schedule_shift: 'lineup_statuses,time_card_status',
      },
    });

    for (const plan of plans) this.board.objects.of(plan).setShifts(plan.jobScheduleShifts);
  }
}
