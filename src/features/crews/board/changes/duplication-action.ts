import { type ErrorObject, errorObjectsOf, isRefusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CREW_PLAN, type CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { PLAN_INCLUDES } from '@features/crews/crew-plans/plan-includes';
import { DuplicationDefaults } from '@features/plans/duplication/duplication-defaults';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { conflictInError } from '@lib/labels/conflict-in-error';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { followUp } from '@ui/forms/follow-up';
import { type CrewRow, isHeldBy } from '../rows/row-rules';
import { CrewChangeAction } from './crew-change-action';
import { holderOf, requirementFor, requirementsOf } from './plan-requirements';

/**
 * Copies a plan with its crew, and returns the copy's id. With `skipsOverlapping`, people who are booked that day are left out.
 * The server cannot leave out single machines, so if one of them is booked, the copy gets none.
 */
export function* copyPlan(plan: CrewPlan, startOn: Day, skipsOverlapping: boolean): Flow<string> {
  try {
    return yield* duplicate(plan, startOn, skipsOverlapping);
  } catch (failure) {
    if (!skipsOverlapping || !errorObjectsOf(failure).some(isAboutMachine)) throw failure;

    return yield* duplicate(plan, startOn, skipsOverlapping, true);
  }
}

function isAboutMachine(error: ErrorObject): boolean {
  return conflictInError(error)?.type === 'equipment-requirement';
}

function* duplicate(
  plan: CrewPlan,
  startOn: Day,
  skipsOverlapping: boolean,
  skipsMachines = false,
): Flow<string> {
  const copy = yield* saveValues(
    plan.use(DuplicationDefaults).newCopy(startOn, plan.id),
    {
      skipEquipmentRequirementsResource: skipsMachines,
      skipLaborRequirementsResource: false,
      skipLaborRequirementsOverlappingResource: skipsOverlapping,
    },
    { include: 'derived-job-production-plan' },
  );

  return copy.derivedJobProductionPlanId ?? '';
}

/** Copies a plan to another day, and puts the row's person or machine on the copy. */
export class DuplicationAction {
  /** Whether the next try leaves out the people who are booked. */
  skipsBooked = false;

  constructor(
    private readonly plan: CrewPlan,
    readonly newStartOn: Day,
    /** The person or machine that joins the copy. Null to keep the plan's crew. */
    private readonly newCrew: CrewRow | null,
    /** The requirement of the original plan whose copy gets `newCrew`. */
    private readonly requirement: AssignableRequirement | null,
  ) {}

  get actionHeading(): string {
    return `Duplicate To ${formatDay(this.newStartOn, 'MM/DD/YYYY')}`;
  }

  /** Copies the plan, and returns the copy's id. After a refusal, the next try leaves out the people who are booked. */
  *change(): Flow<string> {
    let copyId: string;

    try {
      copyId = yield* copyPlan(this.plan, this.newStartOn, this.skipsBooked);
    } catch (failure) {
      if (isRefusal(failure)) this.skipsBooked = true;
      throw failure;
    }

    yield* followUp(this.plan, () => this.staffCopy(copyId));
    return copyId;
  }

  private *staffCopy(id: string): Flow {
    const { newCrew, requirement } = this;
    const copy = yield* this.plan
      .use(Store)
      .find(CREW_PLAN, id, { reload: true, include: PLAN_INCLUDES.join(',') });

    if (newCrew && !(requirement && isHeldBy(holderOf(requirement), newCrew)))
      yield* this.assign(newCrew, copy);
  }

  private *assign(newCrew: CrewRow, copy: CrewPlan): Flow {
    const places = requirementsOf(copy);
    const left = places.find(({ resourceId }) => resourceId && resourceId === this.requirement?.resourceId);
    const requirement = requirementFor(places, newCrew, left);
    if (this.requirement && !requirement) return;

    const action = new CrewChangeAction(copy, newCrew, requirement, null);
    yield* action.checkFeasibility();

    if (action.isFeasible) yield* action.change();
    else {
      const reasons = action.objections.join('. ');
      copy
        .use(FlashMessages)
        .warning(
          `${copy.label} was copied, but ${newCrew.nickname ?? 'the crew'} was not assigned. ${reasons}.`,
        );
    }
    action.withdraw();
  }
}
