import { belongsTo, boolean, dateTime, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

/**
 * Tells that a crew member knows of an assignment. It is implicit if they only opened it, and explicit if somebody accepted it.
 */
export class CrewAssignmentConfirmation extends record('crew-assignment-confirmation', {
  /** Names the assignment that is confirmed. A crew requirement gets a new key whenever somebody else is assigned. */
  assignmentConfirmationUuid: string,
  isExplicit: boolean({ default: false }),
  confirmedAt: dateTime({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  confirmedBy: belongsTo('user'),
  meta: meta<{ current_user_can_update: boolean }>(),
}) {
  get currentUserCanUpdate(): boolean | undefined {
    return this.meta.current_user_can_update;
  }
}
