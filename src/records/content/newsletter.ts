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
    /** The groups of users who receive the newsletter. */
    userScopes: set<string>(),
    notifyViaTxt: boolean({ default: false }),
    excludeFromNotifications: boolean({ default: false }),
    isPublic: boolean({ default: false }),
    isPublished: boolean({ default: false }),
    /** If this day is in the future, the newsletter is scheduled. */
    publishedOn: day,
    /** Save this as true to get a test notification. */
    isTestNotification: boolean({ sent: 'whenSet' }),
    createNotificationsNow: boolean({ sent: 'whenSet' }),
    similarity: number({ readOnly: true }),
    /** Empty for a newsletter that an administrator has written. */
    organization: belongsTo('organization', { polymorphic: true }),
  },
  { is: ['attachable'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ body: validates.presence() }));
  }
}
