import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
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

/**
 * Reads the shown meetings again that a load did not return. Other pages have loaded them, and a colleague may have removed the
 * user from the attendees since.
 */
export function rereadAttended(
  queryAll: QueryAll,
  meetings: Record<'shown' | 'returned', readonly RecordOf<'meeting'>[]>,
): Flow {
  return rereadOthers(meetings, (ids) => queryAll.byIds('meeting', ids, { include: ATTENDED_INCLUDES }));
}
