import { belongsTo, boolean, dateTime, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { SessionUser } from '@session/user/session-user';

/** Notifies its subscribers when a number of tons has been delivered, and says how late that was. */
export class JobProductionPlanAlarm extends record('job-production-plan-alarm', {
  tons: number,
  /** The material that counts. If this is blank, all materials do. */
  baseMaterialTypeFullyQualifiedName: string,
  note: string,
  maxLatencyMinutes: number,

  plannedAt: dateTime({ readOnly: true }),
  fulfilledAt: dateTime({ readOnly: true }),
  fulfilledTransactionAt: dateTime({ readOnly: true }),
  planVarianceMinutes: number({ readOnly: true }),
  goodEnoughTimeZoneId: string<Zone>({ readOnly: true }),
  canUpdate: boolean({ readOnly: true }),
  canDestroy: boolean({ readOnly: true }),

  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanAlarms' }),
  jobProductionPlanAlarmSubscribers: hasMany('job-production-plan-alarm-subscriber', {
    inverse: 'jobProductionPlanAlarm',
  }),
}) {
  get isCurrentUserSubscriber(): boolean {
    const { userId } = this.use(SessionUser);

    return (
      !!userId && this.jobProductionPlanAlarmSubscribers.some(({ subscriberId }) => subscriberId === userId)
    );
  }
}
