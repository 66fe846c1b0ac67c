import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { CrewRequirementForm } from '@features/plan-crew/crew/crew-requirement-form';
import type { Requirement } from '@features/plan-crew/crew/plan-crew';
import { switchCrewOn } from '@features/plan-crew/crew/switch-crew-on';
import { dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { type TimeOfDay, timeOf } from '@lib/dates/time-of-day';
import { normalizeEndAt } from '@lib/dates/time-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { zoneOf } from '@records/zones/zone-of';
import type { CrewBoard } from '../board';
import { requirementsOf } from '../changes/plan-requirements';
import type { CrewRow } from '../rows/row-rules';
import { assignmentTarget } from './assignment-targets';
import { planClocks } from './plan-clocks';
import { describeOtherDays, timeOn } from './plan-times';

interface Props {
  board: CrewBoard;
  plans: readonly CrewPlan[];
}

/** Puts one person or machine on many plans. On each, they fill the requirement that suits them best, or a new one. */
export class BulkAssignment extends ViewState<Props> {
  @tracked accessor resource: CrewRow | null = null;
  @tracked accessor plansLeftOut: readonly CrewPlan[] = [];
  @tracked accessor selectedResourceIdsToReplace: readonly string[] = [];
  @tracked accessor shouldMatchingAssignmentRetainValues = true;
  @tracked accessor shouldEmptyAssignmentRetainValues = false;

  /** The crew's start on each plan's own day. If blank, each plan keeps its time. */
  @tracked accessor startTime: TimeOfDay | null = null;
  @tracked accessor endTime: TimeOfDay | null = null;
  @tracked accessor note = '';
  /** Undefined until the user has set them. */
  @tracked accessor mobilizationMethod: string | null | undefined;
  @tracked accessor isValidatingOverlapping: boolean | undefined;

  /** The plans' requirements of the chosen classification, open ones too. */
  readonly requirements = computedTask(
    this,
    () => [
      this.resource?.crewType,
      this.resource?.classificationId,
      this.props.plans.map(({ id }) => id).join(','),
    ],
    function* (): Flow<true> {
      const { resource } = this;
      if (!resource) return true;

      yield* this.props.board.requirements.queryRequirements(
        {
          job_production_plan: this.props.plans.map(({ id }) => id).join(','),
          resource_classification: `${capitalize(resource.crewType)}Classification|${resource.classificationId ?? ''}`,
        },
        resource.crewType,
      );
      return true;
    },
  );

  /** The plans on which the person or machine can get a place. The user can leave out some of them. */
  @cached get suitablePlans(): readonly CrewPlan[] {
    return this.props.plans.filter((plan) => this.targetOn(plan));
  }

  get plansToChange(): readonly CrewPlan[] {
    return this.suitablePlans.filter((plan) => !this.plansLeftOut.includes(plan));
  }

  /** Says which place the person or machine would get on the plan. */
  placeOn(plan: CrewPlan): string {
    const requirement = this.targetOn(plan)?.requirement;
    if (!requirement) return 'A new position';
    if (!requirement.isAssigned) return 'The open position';

    return requirement.resourceId === this.resource?.id
      ? 'The present position'
      : joinPresent(['In place of', requirement.resource?.nickname ?? 'somebody else']);
  }

  /** If there is only one plan, this is the requirement that will change. */
  private readonly onlyRequirement = computedTask(
    this,
    () => {
      const [plan, ...others] = this.props.plans;
      const requirement = plan && others.length === 0 ? this.targetOn(plan)?.requirement : null;

      return requirement ? ([requirement.crewType, requirement.id] as const) : null;
    },
    function* (key): Flow<Requirement | null> {
      if (!key) return null;

      return yield* this.use(Store).find(`${key[0]}-requirement`, key[1], { reload: true });
    },
  );

  /** The values that the form shows. For a single plan, they begin with those of its requirement. */
  get shownValues() {
    const { startTime, endTime, mobilizationMethod, isValidatingOverlapping } = this;
    const present = this.onlyRequirement.current.value;
    const [plan] = this.props.plans;
    const endAt =
      (startTime && plan && present && this.timesOn(plan, present).endAt) || present?.endAtEffective;
    const timeIn = (at: Maybe<Date>) => present && at && timeOf(at, zoneOf(present));

    return {
      startTime: startTime ?? timeIn(present?.startAtEffective),
      endTime: endTime ?? timeIn(endAt),
      mobilizationMethod: mobilizationMethod === undefined ? present?.mobilizationMethod : mobilizationMethod,
      isValidatingOverlapping: isValidatingOverlapping ?? present?.isValidatingOverlapping ?? true,
    };
  }

  /** Names the time zone in which the user types the times. */
  get timeHints(): { start: string; end: string } {
    const clocks = planClocks(this.props.plans);

    return { start: joinPresent([clocks, this.otherDays], ' '), end: clocks };
  }

  /** Says if the crew starts on another day than the plan. For example, the crew of a night job may start after midnight. */
  private get otherDays(): string {
    return describeOtherDays(this.plansToChange, (plan) => {
      const startAt = timeOn(plan, this.startTime);
      return startAt && dayOf(startAt, zoneOf(plan));
    });
  }

  /** The people or machines whose places the chosen one can take. */
  @cached get replaceable(): { value: string; label: string }[] {
    const { resource } = this;
    const holders = this.props.plans
      .flatMap(requirementsOf)
      .filter(
        (each) =>
          each.crewType === resource?.crewType &&
          each.classificationId === resource.classificationId &&
          each.resourceId !== resource.id,
      )
      .map((each) => each.resource);

    return sortBy(
      uniqBy(compact(holders), 'id').map(({ id, title, subTitle }) => ({
        value: id,
        label: joinPresent([title, subTitle], ' | ') || 'Unnamed',
      })),
      'label',
    );
  }

  readonly assign = (plan: CrewPlan): Flow => this.assignOn(plan);

  private *assignOn(plan: CrewPlan): Flow {
    // Open requirements must be loaded first. Otherwise this would add a new one beside them.
    yield* this.requirements.wait();
    // For a single plan, this has the values that the position keeps.
    yield* this.onlyRequirement.wait();

    const { resource } = this;
    const target = this.targetOn(plan);
    if (!resource || !target) return;

    yield* switchCrewOn(plan);
    const type = `${resource.crewType}-requirement` as const;
    const form = new CrewRequirementForm(
      this.app,
      target.requirement
        ? yield* this.use(Store).find(type, target.requirement.id, {
            include: 'job-production-plan,resource,resource-classification',
          })
        : resource.crewType,
      target.requirement?.resourceId,
    );

    form.stage({
      ...(target.takesSharedValues && this.valuesOn(plan, target.requirement)),
      jobProductionPlanId: plan.id,
      resourceClassificationId: resource.classificationId,
      resourceId: resource.id,
    });

    try {
      yield* form.saveTask.perform({ throwErrors: true });
    } catch (failure) {
      // Often a colleague has filled the requirement. The next try then uses another open one, or adds one.
      this.requirements.retry();
      throw failure;
    }
  }

  private targetOn(plan: CrewPlan) {
    const { resource } = this;

    return (
      resource &&
      assignmentTarget(requirementsOf(plan), {
        crewType: resource.crewType,
        classificationId: resource.classificationId ?? '',
        resourceId: resource.id,
        replacedIds: this.selectedResourceIdsToReplace,
        keepsAssigned: this.shouldMatchingAssignmentRetainValues,
        keepsEmpty: this.shouldEmptyAssignmentRetainValues,
      })
    );
  }

  private valuesOn(plan: CrewPlan, requirement: AssignableRequirement | null) {
    const { note, mobilizationMethod, startTime, endTime, onlyRequirement } = this;
    const isMethodChanged = mobilizationMethod || (mobilizationMethod === null && onlyRequirement.value);

    return {
      isValidatingOverlapping: this.shownValues.isValidatingOverlapping,
      ...(isPresent(note) && { note: note.trim() }),
      ...(isMethodChanged && { mobilizationMethod }),
      ...((startTime ?? endTime) && this.timesOn(plan, requirement)),
    };
  }

  /**
   * Somebody who comes later in the day has no end of their own. They stay as long as the others, also if the plan is made longer.
   * Only if the others have left by then, the shift lasts eight hours.
   */
  private timesOn(
    plan: CrewPlan,
    requirement: Pick<AssignableRequirement, 'startAtEffective' | 'endAt'> | null,
  ) {
    const startAt =
      timeOn(plan, this.startTime) ?? requirement?.startAtEffective ?? plan.jobSiteStartAt ?? plan.startAt;
    if (!startAt) return {};

    const ownEnd = timeOn(plan, this.endTime) ?? requirement?.endAt;
    const planEnd = requirementsOf(plan).find(({ endAt }) => !endAt)?.endAtEffective;
    if (!ownEnd && planEnd && planEnd > startAt) return { startAt };

    const endAt = ownEnd ?? addHours(startAt, USUAL_SHIFT_HOURS);
    return { startAt, endAt: normalizeEndAt(startAt, endAt, zoneOf(plan)) };
  }
}
