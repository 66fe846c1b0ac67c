import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import type { Store } from '@data/store/store';
import { projectValues } from '@features/plan-editing/quick-form/project-values';
import { changeWages } from '@features/plan-editing/revenue-items/leave-project';
import { rivalError } from '@features/plan-editing/revenue-items/rival-error';
import { DuplicationDefaults } from '@features/plans/duplication/duplication-defaults';
import { PlanParts } from '@features/plans/editor/plan-parts';
import type { PhaseRevenueItem } from '@features/projects/estimates/estimate-parent';
import type { Day } from '@lib/dates/day';

type PlanItem = RecordOf<'job-production-plan-project-phase-revenue-item'>;

const COPY_INCLUDES = [
  'derived-job-production-plan',
  'derived-job-production-plan.project',
  'derived-job-production-plan.job-production-plan-project-phase-revenue-items',
].join(',');

interface Entry {
  item: PhaseRevenueItem;
  quantity: string;
}

interface CopyOptions {
  sourceId: string;
  projectId: string;
  skipCopyCrewRequirementsResource: boolean;
}

/** The plan for one day. After a refusal, the next try uses the records that were created already. */
export class PlannedDay {
  private plan: RecordOf<'job-production-plan'> | undefined;

  constructor(
    readonly day: Day,
    private readonly store: Store,
  ) {}

  /** Copies the source plan to this day, without its revenue items. Returns the copy's id. */
  *copy({ sourceId, projectId, skipCopyCrewRequirementsResource: skipsPeople }: CopyOptions): Flow<string> {
    if (!this.plan) {
      const duplication = yield* saveValues(
        this.store.use(DuplicationDefaults).newCopy(this.day, sourceId),
        {
          skipJobProductionPlanProjectPhaseRevenueItems: true,
          skipEquipmentRequirementsResource: skipsPeople,
          skipLaborRequirementsResource: skipsPeople,
        },
        { include: COPY_INCLUDES },
      );

      this.plan = duplication.derivedJobProductionPlan ?? undefined;
      if (!this.plan) throw new Error('The server made no plan');
    }

    // The copy has the template’s job numbers, which can be another project’s. The plant would take it for that project’s work.
    if (this.plan.projectId !== projectId) {
      const values = yield* projectValues(this.store, this.plan, projectId);
      const isRenumbered = 'jobNumber' in values && values.jobNumber !== this.plan.jobNumber;
      yield* saveValues(this.plan, { ...values, ...(isRenumbered && { rawJobNumber: null }) });
      yield* changeWages(this.plan, { keepsUnmatched: false });
    }

    return this.plan.id;
  }

  /**
   * Puts these quantities on the plan. If the plan has an item already, only its quantity changes. If a colleague has put an item
   * there since the page was opened, the first try saves nothing and says so.
   */
  *fill(planId: string, entries: readonly Entry[]): Flow {
    const heldOf = (item: PhaseRevenueItem) =>
      item.jobProductionPlanProjectPhaseRevenueItems.find(
        ({ jobProductionPlanId }) => jobProductionPlanId === planId,
      );
    const isSettled = (held: PlanItem, quantity: string) => !quantity || held.quantity === Number(quantity);

    const unknown = planId === this.plan?.id ? [] : entries.filter(({ item }) => !heldOf(item));
    if (unknown.length > 0) {
      yield* orIfFailed(this.store.use(PlanParts).revenueItems(planId).reload(), []);

      const rivals = unknown.flatMap(({ item, quantity }) => {
        const held = heldOf(item);
        return held && !isSettled(held, quantity) ? held : [];
      });
      if (rivals.length > 0) throw rivalError(rivals);
    }

    for (const { item, quantity } of entries) {
      const held = heldOf(item);
      if (held && isSettled(held, quantity)) continue;

      const planItem =
        held ??
        this.store.create('job-production-plan-project-phase-revenue-item', {
          jobProductionPlanId: planId,
          projectPhaseRevenueItemId: item.id,
        });
      yield* saveValues(planItem, { quantity: quantity ? Number(quantity) : null });
    }
  }
}
