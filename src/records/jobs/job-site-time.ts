import { belongsTo, dateTime, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { SessionUser } from '@session/user/session-user';

/** A time that a user spent on the job site of a plan. */
export class JobSiteTime extends record('job-site-time', {
  startAt: dateTime,
  endAt: dateTime,
  description: string,
  hours: number({ readOnly: true }),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobSiteTimes' }),
  user: belongsTo('user', { inverse: 'jobSiteTimes' }),
}) {
  get currentUserCanUpdate(): boolean {
    const { isMemberOfBranch, isMemberOfCustomer, userId } = this.use(SessionUser);

    return isMemberOfBranch || isMemberOfCustomer || (!!userId && userId === this.userId);
  }
}
