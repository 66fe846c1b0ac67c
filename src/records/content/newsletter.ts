import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, day, number, set, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class Newsletter extends record(
  'newsletter',
  {
    summary: string,
    body: string,
    /** The newsletter's audiences. */
    userScopes: set<string>(),
    notifyViaTxt: boolean({ default: false }),
    excludeFromNotifications: boolean({ default: false }),
    isPublic: boolean({ default: false }),
    isPublished: boolean({ default: false }),
    /** A day to come means that it is scheduled. */
    publishedOn: day,
    /** Set for one save, to have a test notification sent. */
    isTestNotification: boolean({ sent: 'whenSet' }),
    createNotificationsNow: boolean({ sent: 'whenSet' }),
    similarity: number({ readOnly: true }),
    /** Empty for an administrator's newsletter. */
    organization: belongsTo('organization', { polymorphic: true }),
  },
  { is: ['attachable'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ body: validates.presence() }));
  }
}
