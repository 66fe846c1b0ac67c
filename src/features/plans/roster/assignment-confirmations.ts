import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import { CONFIRMATION_META, type ReadOnlyLabor, loadReadOnlyCrew } from './read-only-crew';

export class AssignmentConfirmations extends Service {
  /** Saves that a person has seen the assignment or, with `isExplicit`, has confirmed it. Others can confirm it for them. */
  readonly createConfirmationTask = task(
    this,
    // Queued, so that a second call finds the first one's confirmation.
    { policy: 'enqueue' },
    function* (requirement: ReadOnlyLabor, isExplicit: boolean): Flow {
      const { crewAssignmentConfirmation: earlier, crewAssignmentConfirmationId } = requirement;
      const { assignmentConfirmationUuid, userId, jobProductionPlanId } = requirement;

      // The user may have confirmed while the save of "seen" was still running. That record then becomes a confirmation.
      if (isExplicit && earlier?.isExplicit === false) yield* saveValues(earlier, { isExplicit });
      if (crewAssignmentConfirmationId || !assignmentConfirmationUuid || !userId || !jobProductionPlanId)
        return;

      const sessionUser = this.use(SessionUser);
      if (!isExplicit && !sessionUser.isInPerson(userId)) return;

      yield* saveValues(
        this.use(Store).create('crew-assignment-confirmation'),
        { assignmentConfirmationUuid, confirmedById: sessionUser.userId, isExplicit },
        { meta: CONFIRMATION_META },
      );
      yield* loadReadOnlyCrew(this, jobProductionPlanId);
    },
  );

  readonly toggleExplicitConfirmationTask = task(this, function* (requirement: ReadOnlyLabor): Flow {
    const confirmation = requirement.crewAssignmentConfirmation;
    if (!confirmation) return yield* this.createConfirmationTask.perform(requirement, true);

    yield* saveValues(confirmation, { isExplicit: !confirmation.isExplicit });
    if (confirmation.isExplicit) this.use(FlashMessages).success('Confirmed!');
  });
}
