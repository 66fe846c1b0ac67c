import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { SessionUser } from '@session/user/session-user';

/** A concern that a user reports to an organization's open-door team. */
export class OpenDoorIssue extends record(
  'open-door-issue',
  {
    description: string,
    status: string({ default: 'reported' }),
    createdAt: dateTime({ readOnly: true }),
    organization: belongsTo('organization', { polymorphic: true }),
    reportedBy: belongsTo('user', { inverse: 'openDoorIssues' }),
  },
  { is: ['attachable', 'commentable'] },
) {
  /** Whether the user may edit or delete the issue. */
  get isEditable(): boolean {
    const { isAdmin, userId } = this.use(SessionUser);
    return isAdmin || (this.status === 'editing' && this.reportedById === userId);
  }
}
