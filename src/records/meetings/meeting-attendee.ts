import { belongsTo, boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class MeetingAttendee extends record('meeting-attendee', {
  locationKind: string<'on_site' | 'remote'>(),
  locationAt: string,
  locationLatitude: string,
  locationLongitude: string,
  isPresenceRequired: boolean({ default: true }),
  isPresent: boolean({ default: false }),
  isMeetingOrganizer: boolean,
  isSelfCheckIn: boolean,
  userName: string({ readOnly: true }),
  currentUserCanUpdate: boolean({ readOnly: true }),
  meeting: belongsTo('meeting'),
  user: belongsTo('user', { inverse: 'meetingAttendees' }),
  createdBy: belongsTo('user'),
}) {
  get isRemoteAttendee(): boolean {
    return this.locationKind === 'remote';
  }
}
