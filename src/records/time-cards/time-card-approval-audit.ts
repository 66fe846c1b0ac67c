import { belongsTo, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that somebody has checked the approval of a time card. */
export class TimeCardApprovalAudit extends record('time-card-approval-audit', {
  note: string,
  timeCard: belongsTo('time-card'),
  user: belongsTo('user'),
  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get currentUserCanDestroy() {
    return this.meta.current_user_can_destroy;
  }
}
