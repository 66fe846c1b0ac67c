import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { uniqBy } from '@lib/lists/uniq';
import { FlashMessages } from '@platform/flash/flash-messages';
import { CurrentPosition, PositionError } from '@session/location/current-position';
import { SessionUser } from '@session/user/session-user';

type Attendee = RecordOf<'meeting-attendee'>;

/** Where a person attends a meeting, and whether they are there. */
export type Attendance = Pick<Attendee, 'locationKind' | 'isPresent' | 'isPresenceRequired'> &
  Partial<Pick<Attendee, 'locationLatitude' | 'locationLongitude'>>;

export const EXPECTED: Attendance = { locationKind: 'on_site', isPresent: false, isPresenceRequired: true };

/**
 * Returns the attendance of a new attendee. People who add themselves also send their location. An administrator who is signed in
 * as somebody else does not, because they are elsewhere.
 */
export function* newAttendance(owner: Pick<Owner, 'use'>, userId: string): Flow<Attendance> {
  if (!owner.use(SessionUser).isInPerson(userId)) return EXPECTED;

  try {
    const { latitude, longitude } = yield* owner.use(CurrentPosition).locate();

    return { ...EXPECTED, locationLatitude: String(latitude), locationLongitude: String(longitude) };
  } catch (failure) {
    if (!(failure instanceof PositionError)) throw failure;

    owner.use(FlashMessages).warning('Not able to obtain your current location.');
    return EXPECTED;
  }
}

export function nameOfAttendee({ userName, user }: Attendee): string {
  return userName ?? user?.name ?? 'Unnamed';
}

/** Returns the people on a plan's crew. Load its labor requirements first, with their resources. */
export function crewMembersOf(plan: RecordOf<'job-production-plan'>): { userId: string; name: string }[] {
  const people = plan
    .peek('laborRequirements')
    .flatMap(({ resource }) =>
      resource?.isA('laborer') && resource.userId
        ? { userId: resource.userId, name: resource.nickname ?? 'Unnamed' }
        : [],
    );

  return uniqBy(people, 'userId');
}
