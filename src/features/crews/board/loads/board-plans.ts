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
import { CALLED_OFF_STATUSES, statuses } from '@records/plans/status/plan-statuses';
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
  /** True once the ids of the plans are known. Their crews can then load, while the plans' other parts still do. */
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
      // The server lists no abandoned plans unless it is asked for them.
      ...(screen.status === 'abandoned' && { status: 'abandoned' }),
    });
    this.areListed = true;

    const ids = this.jobProductionPlans.map(({ id }) => id);
    yield* fewAtOnce<unknown>([
      ...chunk(ids, IDS_PER_QUERY).map((batch) => () => this.fetchPlanMeta(batch)),
      // The list does not return plans that were abandoned since. They must leave the board, too.
      ...chunk(ids, IDS_PER_RECHECK).map(
        (batch) => () => this.queryPlans({ id: batch.join(','), status: 'abandoned' }),
      ),
    ]);
    return this.jobProductionPlans;
  });

  /** For a dialog that closes meanwhile. */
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

  /** The plans of the days on show that the status choice lets through. */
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

  /** A set, because every cell looks its own plans up in it. */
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

  /** Call after these plans or their crews have changed. */
  *reloadPlans(ids: readonly string[]): Flow {
    const { requirements } = this.board;

    for (const batch of chunk(ids, IDS_PER_QUERY)) {
      yield* this.queryPlans({ id: batch.join(','), status: statuses.join(',') });
      yield* requirements.reloadForPlans(batch);
      yield* this.fetchPlanMeta(batch);
    }
  }

  private queryPlans(filter: Filter): Run<CrewPlan[]> {
    return this.use(QueryAll).perform(CREW_PLAN, { filter, include: INCLUDES });
  }

  /** How far each plan's crew and shifts are. */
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
