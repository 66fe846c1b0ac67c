import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { type Day, daysApart } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { addDaysInZone } from '@lib/dates/time-of-day';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { mayChangeHolder, VACANT } from '@records/crews/holder-change';
import { isAvailableBetween } from '@records/crews/is-available-between';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { zoneOf } from '@records/zones/zone-of';
import type { CrewRow } from '../rows/row-rules';
import { describeBookings } from './bookings';
import { ChangeAction } from './change-action';

const UPDATE = { failureType: 'warning' } as const;

/**
 * Puts a person or machine on a requirement, or takes the present one off. If the plan has no suitable requirement, it adds one.
 */
export class CrewChangeAction extends ChangeAction {
  @tracked accessor objections: readonly string[] = [];
  private readonly shownHolderId: Maybe<string>;
  @tracked accessor isDoubleBooking = false;

  constructor(
    private readonly plan: CrewPlan,
    readonly newCrew: CrewRow | null,
    readonly requirement: AssignableRequirement | null,
    /** The plan's new day, if it moves at the same time. */
    private readonly newStartOn: Maybe<Day>,
    /** The person or machine that would lose the place, although the user has not dragged the plan from their row. */
    readonly displaced?: Maybe<{ readonly nickname: Maybe<string> }>,
  ) {
    super();
    this.shownHolderId = requirement?.resourceId;
  }

  get actionHeading(): string {
    return this.newCrew ? joinPresent(['Assign To', this.newCrew.nickname]) : 'Unassign';
  }

  /** Takes the planned person or machine off the requirement again. */
  withdraw(): void {
    if (this.requirement) this.requirement.newResourceId = null;
  }

  protected *check(): Flow<boolean> {
    const { plan, newCrew, requirement, displaced } = this;
    if (requirement) requirement.newResourceId = newCrew?.id ?? 'unassigned';

    const clashes = newCrew ? yield* this.findClashes(newCrew) : [];
    this.isDoubleBooking = clashes.length > 0;
    this.objections = compact([
      !plan.isManagingCrewRequirements && 'The plan does not manage its crew yet, and will from now on',
      displaced && `${displaced.nickname ?? 'Somebody'} has this place`,
      ...clashes,
    ]);

    return this.objections.length === 0;
  }

  private *findClashes(newCrew: CrewRow): Flow<string[]> {
    const { plan, requirement, newStartOn } = this;
    const dayOffset = plan.startOn && newStartOn ? daysApart(plan.startOn, newStartOn) : 0;

    const planStart = plan.jobSiteStartAt ?? plan.startAt;
    const [start, end] = [
      requirement?.startAtEffective ?? planStart,
      requirement?.endAtEffective ?? (planStart && addHours(planStart, USUAL_SHIFT_HOURS)),
    ].map((at) => at && addDaysInZone(at, dayOffset, zoneOf(plan)));
    if (!start || !end) return [];

    const isFree = requirement
      ? yield* requirement.checkAssignabilityTask.perform(dayOffset)
      : yield* isAvailableBetween(plan.use(Store), newCrew.crewType, newCrew.id, start, end);

    return isFree ? [] : yield* describeBookings(newCrew, start, end);
  }

  /** If the server refuses, the user reads why, and the requirement stays as it was. */
  protected *carryOut(): Flow {
    const { plan, newCrew, requirement, isDoubleBooking } = this;
    const resourceId = newCrew?.id ?? null;
    const skipsOverlapCheck = isDoubleBooking || !plan.isManagingCrewRequirements;
    if (requirement && !(yield* mayChangeHolder(requirement, resourceId, this.shownHolderId))) return;

    const isManaged =
      plan.isManagingCrewRequirements || (yield* trySave(plan, { isManagingCrewRequirements: true }, UPDATE));
    if (!isManaged) return;

    if (!requirement) {
      if (newCrew) yield* this.addRequirement(newCrew, skipsOverlapCheck);
      return;
    }

    // Saves both at once. Otherwise, after a refusal, the next person could be booked twice without a question.
    yield* trySave(
      requirement,
      newCrew ? { resourceId, ...(skipsOverlapCheck && { isValidatingOverlapping: false }) } : VACANT,
      UPDATE,
    );
  }

  private addRequirement(
    { id: resourceId, crewType, classificationId: resourceClassificationId }: CrewRow,
    skipsOverlapCheck: boolean,
  ) {
    const record = this.plan.use(Store).create(`crew-assignment-only.${crewType}-requirement`);
    const values = { jobProductionPlanId: this.plan.id, resourceClassificationId, resourceId };

    return trySave(record, skipsOverlapCheck ? { ...values, isValidatingOverlapping: false } : values, {
      failureType: 'warning',
    });
  }
}
