import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import { CONFIRMATION_META, type ReadOnlyLabor, loadReadOnlyCrew } from './read-only-crew';

type NewConfirmation = RecordOf<'crew-assignment-confirmation'>;
type Confirmation = NonNullable<ReadOnlyLabor['crewAssignmentConfirmation']>;

export class AssignmentConfirmations extends Service {
  /** Names the last save, such as "Error Creating Confirmation". Put it above the errors. */
  @tracked accessor operation: string | undefined;

  /**
   * Saves that a person has seen the assignment or, with `isExplicit`, has confirmed it. Others can confirm it for them. Returns the new
   * confirmation, if one was needed.
   */
  readonly createConfirmationTask = task(
    this,
    // Queued, so that a second call finds the first one's confirmation.
    { policy: 'enqueue' },
    function* (requirement: ReadOnlyLabor, isExplicit: boolean): Flow<NewConfirmation | undefined> {
      const { crewAssignmentConfirmation: earlier, crewAssignmentConfirmationId } = requirement;
      const { assignmentConfirmationUuid, userId, jobProductionPlanId } = requirement;

      // The user may have confirmed while the save of "seen" was still running. That record then becomes a confirmation.
      if (isExplicit && earlier?.isExplicit === false) yield* this.toggle(earlier);
      if (crewAssignmentConfirmationId || !assignmentConfirmationUuid || !userId || !jobProductionPlanId)
        return undefined;

      const sessionUser = this.use(SessionUser);
      if (!isExplicit && !sessionUser.isInPerson(userId)) return undefined;

      const confirmation = yield* this.save(
        'Creating Confirmation',
        saveValues(
          this.use(Store).create('crew-assignment-confirmation'),
          { assignmentConfirmationUuid, confirmedById: sessionUser.userId, isExplicit },
          { meta: CONFIRMATION_META },
        ),
      );
      yield* followUp(this, () => loadReadOnlyCrew(this, jobProductionPlanId));

      return confirmation;
    },
  );

  readonly toggleExplicitConfirmationTask = task(this, function* (requirement: ReadOnlyLabor): Flow {
    const confirmation = requirement.crewAssignmentConfirmation;
    if (confirmation) yield* this.toggle(confirmation);
    else yield* this.createConfirmationTask.perform(requirement, true);

    if (requirement.crewAssignmentConfirmation?.isExplicit) this.use(FlashMessages).success('Confirmed!');
  });

  private toggle(confirmation: Confirmation): Flow<Confirmation> {
    const { isExplicit } = confirmation;

    return this.save('Toggling Explicit Confirmation', saveValues(confirmation, { isExplicit: !isExplicit }));
  }

  private *save<Saved>(operation: string, saving: Run<Saved>): Flow<Saved> {
    try {
      const saved = yield* saving;
      this.operation = operation;

      return saved;
    } catch (failure) {
      this.operation = `Error ${operation}`;
      throw failure;
    }
  }
}
