import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class JobProductionPlanAlarmSubscriber extends record('job-production-plan-alarm-subscriber', {
  /** The name in the list from which the user was chosen. It shows until the user is loaded. */
  chosenName: string({ clientOnly: true }),
  jobProductionPlanAlarm: belongsTo('job-production-plan-alarm', {
    inverse: 'jobProductionPlanAlarmSubscribers',
  }),
  subscriber: belongsTo('user'),
}) {
  get subscriberName(): Maybe<string> {
    // If the name is known, do not read the user, because that would send a request.
    const isNameEnough = !!this.chosenName && !this.getValue('subscriber');

    return isNameEnough ? this.chosenName : this.subscriber?.name;
  }

  set subscriberName(name: Maybe<string>) {
    this.chosenName = name;
  }
}
