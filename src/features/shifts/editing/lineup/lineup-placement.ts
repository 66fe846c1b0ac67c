import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Work } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { asShown, recheck } from '@data/persistence/recheck';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { CreateLineup } from '@features/plans/lineups/create-lineup';
import { lineupValues } from '@features/plans/lineups/line-up';
import { LineupOfPlan } from '@features/plans/lineups/lineup-of-plan';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE } from '@records/lineups/lineup-job-schedule-shift';
import { Changes } from '@ui/forms/changes';
import type { ShiftFormData } from '../load-shift-form';

type Shift = RecordOf<'job-schedule-shift'>;
type LineupShift = RecordOf<'lineup-job-schedule-shift'>;

export const NEW_LINEUP = 'new';

const SAVE_QUERY = {
  include:
    'driver,trucker,lineup,lineup-dispatch-shift,job-schedule-shift,job-schedule-shift.job,trailer-classification',
};

/** The part of the shift form that puts the saved shifts on a lineup and assigns a trucker. */
export class LineupPlacement extends ViewState<ShiftFormData & { isCreating: boolean }> {
  private readonly source = this.props.shift?.lineupJobScheduleShift;
  /** A copy takes its source's settings, but not its trucker. */
  private readonly edited = this.props.isCreating ? null : this.source;

  private readonly shownTruckerId = this.edited?.truckerId;
  private readonly hadGoneOut = this.edited?.hasLineupDispatchShift;
  private readonly formerClassId = this.props.shift?.trailerClassificationId;

  @tracked private accessor chosenLineupId: string | null | undefined;
  @tracked accessor truckerId: Maybe<string> = this.edited?.truckerId;
  @tracked accessor isReadyToDispatch = this.edited?.isReadyToDispatch ?? false;
  @tracked accessor isExpectingTimeCard =
    this.source?.isExpectingTimeCard ?? this.props.plan.areShiftsExpectingTimeCards;
  @tracked accessor excludeFromLineupScenarios = this.source?.excludeFromLineupScenarios ?? false;
  @tracked accessor trailerClassificationEquivalentType =
    this.source?.trailerClassificationEquivalentType ?? DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE;

  private readonly changes = Changes.of(this, [
    'truckerId',
    'isReadyToDispatch',
    'isExpectingTimeCard',
    'trailerClassificationEquivalentType',
    'excludeFromLineupScenarios',
  ]);

  /** The lineup that the plan joins. A trucker is kept only on a lineup, so one that the plan fits is proposed with the trucker. */
  get lineupId(): string | null {
    const [fitting] = this.props.lineups;
    const proposed = this.truckerId ? (fitting?.id ?? NEW_LINEUP) : null;

    return this.chosenLineupId === undefined ? proposed : this.chosenLineupId;
  }

  set lineupId(id: string | null) {
    this.chosenLineupId = id;
  }

  /** Whether the save has to change anything on a lineup. */
  get isWanted(): boolean {
    const { edited } = this;

    return Boolean(
      this.truckerId ||
      this.excludeFromLineupScenarios ||
      edited?.truckerId ||
      edited?.excludeFromLineupScenarios,
    );
  }

  /** Whether the user changes the trucker of a shift that went out. That leaves its tender alone, so the former trucker may still come. */
  get isTruckerChangedTooLate(): boolean {
    return !!this.edited?.hasLineupDispatchShift && this.truckerId !== this.shownTruckerId;
  }

  get needsLineup(): boolean {
    return this.isWanted && !this.edited && !this.props.plan.lineupId;
  }

  /** Whether the last `place` left out a shift. Notices have said why. */
  isIncomplete = false;

  /** Returns the lineup shifts that were saved. Refusals are shown as notices: the shifts themselves are stored. */
  *place(shifts: readonly Shift[]): Flow<{ id: string }[]> {
    this.isIncomplete = false;
    const hasNewClass = !!this.edited && shifts[0]?.trailerClassificationId !== this.formerClassId;
    const isUntouched = !!this.edited && isEmptyObject(this.changes.edits);
    if ((!this.isWanted || isUntouched) && !hasNewClass) return [];

    const store = this.use(Store);
    // A colleague may have approved the plan, or put it on a lineup, since it was loaded.
    const { status, lineupJobProductionPlans } = yield* store.find(
      'job-production-plan',
      this.props.plan.id,
      { include: 'lineup-job-production-plans', reload: true },
    );
    const lineupId =
      this.edited?.lineupId ??
      lineupJobProductionPlans[0]?.lineupId ??
      this.props.plan.lineupId ??
      (yield* this.putPlanOnLineup());
    this.isIncomplete = !lineupId && !!this.lineupId;
    if (!lineupId) return [];

    // For another trucker, all choices are saved, even those that the user has not changed.
    const isOtherTrucker = !!this.edited && this.shownTruckerId !== this.truckerId;

    const placed: { id: string }[] = [];
    for (const shift of shifts) {
      const linedUp = this.props.isCreating ? null : yield* this.readLinedUp(shift);
      if (linedUp === undefined) continue;

      const choices = this.changes.to(isOtherTrucker ? undefined : linedUp);
      if (choices.isReadyToDispatch)
        choices.isReadyToDispatch = status === 'approved' || !!linedUp?.isReadyToDispatch;

      const [lineupShift, values] = yield* lineupValues(shift, this.props.plan, {
        ...choices,
        lineupId,
        // The trucker gets the shift's new trailer class, unless a dispatcher had chosen a different one on the lineup.
        ...(hasNewClass &&
          linedUp?.trailerClassificationId === this.formerClassId && {
            trailerClassificationId: shift.trailerClassificationId,
          }),
      });
      if (yield* trySave(lineupShift, values, SAVE_QUERY)) placed.push(lineupShift);
    }

    this.isIncomplete = placed.length < shifts.length;
    return placed;
  }

  /**
   * Reads the shift's place on its lineup again. Returns null if it has none, and undefined if a colleague has given the shift
   * to another trucker, or has dispatched it to the one whom the user replaces.
   */
  private *readLinedUp({ id }: Shift): Flow<LineupShift | null | undefined> {
    const shownId = this.shownTruckerId;

    const [shift] = yield* recheck(this, asShown([{ id }]), {
      noun: 'shift',
      load: () =>
        all([
          this.use(Store).find('job-schedule-shift', id, {
            include: 'lineup-job-schedule-shift.trucker',
            reload: true,
          }),
        ]),
      whyNot: ({ lineupJobScheduleShift: linedUp }) => {
        if (!linedUp?.truckerId || linedUp.truckerId === this.truckerId) return false;
        if (linedUp.truckerId !== shownId) return 'given to another trucker';
        return linedUp.hasLineupDispatchShift && !this.hadGoneOut && 'dispatched';
      },
    });

    return shift && (shift.lineupJobScheduleShift ?? null);
  }

  private *putPlanOnLineup(): Flow<string | null> {
    const lineupId = this.lineupId === NEW_LINEUP ? yield* this.createLineup() : this.lineupId;
    if (lineupId) yield* this.use(CreateLineup).addPlanTask.perform(lineupId, this.props.plan.id);

    return lineupId;
  }

  /** If the user saw other lineups, they want a new one. Otherwise, a lineup that a colleague has created meanwhile is used. */
  private createLineup(): Work<string | null> {
    const { plan, lineups } = this.props;

    return lineups.length > 0
      ? this.use(CreateLineup).createLineupTask.perform(plan.id, plan.customerId)
      : this.use(LineupOfPlan).findOrCreate(plan);
  }
}
