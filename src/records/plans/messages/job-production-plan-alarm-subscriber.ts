import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class JobProductionPlanAlarmSubscriber extends record('job-production-plan-alarm-subscriber', {
  /** The name from an option list, which shows until the user is loaded. */
  chosenName: string({ clientOnly: true }),
  jobProductionPlanAlarm: belongsTo('job-production-plan-alarm', {
    inverse: 'jobProductionPlanAlarmSubscribers',
  }),
  subscriber: belongsTo('user'),
}) {
  get subscriberName(): Maybe<string> {
    // Reading the user would fetch it, which a chosen name makes needless.
    const isNameEnough = !!this.chosenName && !this.getValue('subscriber');

    return isNameEnough ? this.chosenName : this.subscriber?.name;
  }

  set subscriberName(name: Maybe<string>) {
    this.chosenName = name;
  }
}
