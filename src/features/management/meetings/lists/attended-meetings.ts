import type { RecordOf } from '@core/store/record-types';
import type { Store } from '@data/store/store';

export const ATTENDED_INCLUDES = [
  'organization',
  'organizer',
  'meeting-attendees',
  'meeting-attendees.user',
  'safety-meeting-job-production-plans',
];

/** Returns the user's meetings from the store, so that every change shows at once. */
export function attendedMeetings(store: Store, userId: string): RecordOf<'meeting'>[] {
  return store
    .peekAll('meeting')
    .filter((meeting) => !meeting.isNew && meeting.attendeeUserIds.includes(userId));
}
