import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Confirm } from '@ui/overlays/confirm';

export type UnitLink = RecordOf<'job-production-plan-service-type-unit-of-measure'>;
type CohortLink = RecordOf<'job-production-plan-service-type-unit-of-measure-cohort'>;

/**
 * The units in which a plan is billed. A cohort adds several units at once. If one of them is removed, the cohort leaves the
 * plan.
 */
export class BillableUnits extends ViewState<PlanEditorProps> {
  /** Its tasks go on after the user has left the form. Otherwise, a cohort could lack some of its units. */
  private readonly outlivingOwner = { app: this.app };

  get units() {
    return this.use(PlanParts).billableUnits(this.props.plan.id);
  }

  get cohorts() {
    return this.use(PlanParts).cohorts(this.props.plan.id);
  }

  readonly cohortsOfCustomer = computedTask(
    this,
    () => this.props.plan.customerId,
    function* (customer) {
      return yield* this.use(QueryAll).perform('service-type-unit-of-measure-cohort', {
        filter: { customer },
      });
    },
  );

  readonly addUnitTask = task(this.outlivingOwner, { policy: 'enqueue' }, (id: string) => this.addUnit(id));

  readonly removeUnitTask = task(this, { policy: 'enqueue' }, function* (link: UnitLink): Flow {
    const brokenCohorts = cohortsWith(yield* this.cohorts.load(), link.serviceTypeUnitOfMeasureId);

    if (brokenCohorts.length > 0) {
      const names = joinPresent(
        brokenCohorts.map((each) => each.serviceTypeUnitOfMeasureCohort?.name),
        ', ',
      );
      const isConfirmed = yield* this.use(Confirm).ask({
        title: 'Break the cohort?',
        message: `${link.name} belongs to ${names}. Without it the cohort leaves the plan; its other units stay.`,
        confirmLabel: 'Break Cohort',
        isDestructive: true,
      });
      if (!isConfirmed) return;
    }

    yield* toTheEnd(this, () => removeUnit(link, brokenCohorts));
  });

  readonly addCohortTask = task(this.outlivingOwner, { policy: 'enqueue' }, (id: string) =>
    this.addCohort(id),
  );

  /** Removes a cohort with its units. A unit stays if another of the plan's cohorts needs it. */
  readonly removeCohortTask = task(this.outlivingOwner, { policy: 'enqueue' }, (link: CohortLink) =>
    this.removeCohort(link),
  );

  private *addUnit(serviceTypeUnitOfMeasureId: string): Flow {
    // Loads the list again, because a colleague may have added the unit. The plan would then be billed in it twice.
    const links = yield* this.units.reload();
    if (links.some((link) => link.serviceTypeUnitOfMeasureId === serviceTypeUnitOfMeasureId)) return;

    yield* saveValues(
      this.use(Store).create('job-production-plan-service-type-unit-of-measure', {
        jobProductionPlan: this.props.plan,
      }),
      { serviceTypeUnitOfMeasureId },
      { include: 'service-type-unit-of-measure.service-type,service-type-unit-of-measure.unit-of-measure' },
    );
  }

  private *addCohort(cohortId: string): Flow {
    const store = this.use(Store);
    const cohort = yield* store.find('service-type-unit-of-measure-cohort', cohortId);

    for (const id of cohort.serviceTypeUnitOfMeasureIds) yield* this.addUnitTask.perform(id);

    yield* saveValues(
      store.create('job-production-plan-service-type-unit-of-measure-cohort', {
        jobProductionPlan: this.props.plan,
      }),
      { serviceTypeUnitOfMeasureCohort: cohort },
    );
  }

  private *removeCohort(link: CohortLink): Flow {
    const memberIds = link.serviceTypeUnitOfMeasureCohort?.serviceTypeUnitOfMeasureIds ?? [];
    if (!(yield* tryDelete(link, { failureType: 'warning' }))) return;

    const remaining = yield* this.cohorts.load();

    for (const unit of yield* this.units.load()) {
      const id = unit.serviceTypeUnitOfMeasureId ?? '';
      if (memberIds.includes(id) && cohortsWith(remaining, id).length === 0)
        yield* tryDelete(unit, { failureType: 'warning' });
    }
  }
}

function* removeUnit(link: UnitLink, brokenCohorts: readonly CohortLink[]): Flow {
  for (const cohort of brokenCohorts) if (!(yield* tryDelete(cohort, { failureType: 'warning' }))) return;

  yield* tryDelete(link, { failureType: 'warning' });
}

function cohortsWith(links: readonly CohortLink[], unitId: Maybe<string>): CohortLink[] {
  return links.filter((link) =>
    link.serviceTypeUnitOfMeasureCohort?.serviceTypeUnitOfMeasureIds.includes(unitId ?? ''),
  );
}
