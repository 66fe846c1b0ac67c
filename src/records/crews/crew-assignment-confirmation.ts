import { belongsTo, boolean, dateTime, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Implicit when the crew member has opened the assignment, explicit when somebody has accepted it. */
export class CrewAssignmentConfirmation extends record('crew-assignment-confirmation', {
  /** The server finds the requirement by this key, which changes with every assignment. */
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
