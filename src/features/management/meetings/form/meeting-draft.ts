import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { waitUntil } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import type { Company } from '@features/management/companies/company';
import { type Day, dayOf } from '@lib/dates/day';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { sameTimeIn } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { draftOf } from '@ui/forms/draft';
import {
  type Attendance,
  crewMembersOf,
  EXPECTED,
  nameOfAttendee,
  newAttendance,
} from '../attendees/attendance';
import { problemWithTimes, timesOn } from './meeting-times';

type Meeting = RecordOf<'meeting'>;

export interface MeetingDraftProps {
  host: Company;
  /** The meeting to edit. */
  meeting?: Meeting;
  /** The meeting that a new one copies. */
  source?: Maybe<Meeting>;
  initial?: Partial<Pick<Meeting, 'subject' | 'startAt' | 'explicitTimeZoneId'>>;
  /** The plan for which this is the safety meeting. */
  safetyMeetingOf?: RecordOf<'job-production-plan'>;
}

interface DraftAttendee {
  userId: string;
  name: string;
  attendance: Attendance;
  /** The user's changes to a saved attendee. Only these are sent. */
  edits?: Partial<Attendance>;
}

/** A meeting with its attendees. Saving makes one meeting for each chosen day. */
export class MeetingDraft extends draftOf(
  'meeting',
  ['subject', 'description', 'transcript', 'startAt', 'endAt', 'organizerId', 'explicitTimeZoneId'],
  {
    from: ({ meeting, source, initial }: MeetingDraftProps) => meeting ?? source ?? initial,
    defaults: ({ meeting, source }, app) => ({
      organizerId: meeting ? null : app.use(SessionUser).userId,
      explicitTimeZoneId: app.use(NavHierarchy).timeZoneIdFor((meeting ?? source)?.timeZoneId),
    }),
  },
) {
  @tracked accessor selectedDays: readonly Day[] = [];
  @tracked accessor attendees: readonly DraftAttendee[] = this.#firstAttendees();

  readonly isNew = !this.props.meeting;

  readonly validations: Validations = validations(this, () => ({
    subject: validates.presence({ message: 'Must be present.' }),
    endAt: validates.inline(() => problemWithTimes(this) ?? true),
  }));

  readonly addAttendeeTask = task(
    this,
    { policy: 'enqueue' },
    function* (userId: string, name: string): Flow {
      if (this.attendees.some((each) => each.userId === userId)) return;

      const attendance = yield* newAttendance(this, userId);
      // Also as `edits`, because the user may have removed a saved attendee before. The server still has their old attendance.
      this.attendees = sortBy([...this.attendees, { userId, name, attendance, edits: attendance }], 'name');
    },
  );

  readonly #removedUserIds = new Set<string>();

  /** The meetings that were saved. Kept after a refusal, so that the next try does not create them again. */
  readonly #created: Meeting[] = [];

  constructor(app: App, props: MeetingDraftProps) {
    super(app, props);

    // A copy of a past meeting starts today, at the same time of day.
    const today = this.use(DateTimeFormatter).today(this.zone);
    if (props.source?.startAt && dayOf(props.source.startAt, this.zone) < today)
      assign<MeetingDraft>(this, timesOn(today, props.source, this.zone));
  }

  get zone(): Zone {
    return this.use(NavHierarchy).timeZoneIdFor(this.explicitTimeZoneId);
  }

  /** Sets the start, and moves the end by the same time. */
  readonly setStartAt = (startAt: Date | null): void => {
    const minutes = this.startAt && this.endAt ? minutesBetween(this.startAt, this.endAt) : -1;

    this.startAt = startAt;
    if (startAt && minutes >= 0) this.endAt = addMinutes(startAt, minutes);
  };

  /** Sets the time zone. The start and the end keep the times that the user has typed. */
  readonly setTimeZone = (newZone: Zone): void => {
    const { startAt, endAt, zone } = this;

    assign<MeetingDraft>(this, {
      startAt: startAt && sameTimeIn(newZone, startAt, zone),
      endAt: endAt && sameTimeIn(newZone, endAt, zone),
      explicitTimeZoneId: newZone,
    });
  };

  changeAttendee(userId: string, values: Partial<Attendance>): void {
    this.attendees = this.attendees.map((each) =>
      each.userId === userId
        ? { ...each, attendance: { ...each.attendance, ...values }, edits: { ...each.edits, ...values } }
        : each,
    );
  }

  removeAttendee(userId: string): void {
    this.attendees = this.attendees.filter((each) => each.userId !== userId);
    this.#removedUserIds.add(userId);
  }

  /** Saves the meetings, and returns the first. A saved meeting moves to the last chosen day, unless the user duplicates it. */
  *saveMeetings(isDuplicate: boolean): Flow<Meeting | undefined> {
    yield* waitUntil(() => this.addAttendeeTask.isIdle);

    const stored = isDuplicate ? undefined : this.props.meeting;
    const meetings = stored ? [yield* this.#update(stored)] : yield* this.#create();

    for (const meeting of meetings) yield* this.#saveAttendees(meeting, isDuplicate);
    if (this.props.safetyMeetingOf && meetings[0])
      yield* saveValues(this.props.safetyMeetingOf, { safetyMeeting: meetings[0] });

    this.use(FlashMessages).success('Meeting saved.');
    return meetings[0];
  }

  *#update(meeting: Meeting): Flow<Meeting> {
    const day = this.selectedDays.at(-1);
    if (day) assign<MeetingDraft>(this, timesOn(day, this, this.zone));

    return yield* saveValidValues(meeting, this.changesTo(meeting));
  }

  *#create(): Flow<Meeting[]> {
    const store = this.use(Store);
    const { type, id } = this.props.host;
    const organization = yield* store.find(type, id);

    const { values, zone } = this;
    // Without a start, the form hides the chosen days, so they do not count.
    const days = values.startAt ? this.selectedDays : [];
    const series = days.length > 0 ? days.map((day) => timesOn(day, values, zone)) : [{}];

    for (const [index, times] of series.entries()) {
      const meeting = this.#created[index] ?? store.create('meeting', { organization });
      this.#created[index] = yield* saveValues(meeting, { ...values, ...times });
    }

    // Deletes meetings that an earlier try has saved for more days than are chosen now.
    for (let surplus = this.#created[series.length]; surplus; surplus = this.#created[series.length]) {
      yield* surplus.destroyRecord();
      this.#created.splice(series.length, 1);
    }

    return [...this.#created];
  }

  *#saveAttendees(meeting: Meeting, isDuplicate: boolean): Flow {
    const isStored = meeting === this.props.meeting;
    const attendeesBefore = meeting.attendeesByUserId;
    if (isStored && this.attendees.some(({ userId, edits }) => edits && !attendeesBefore.has(userId)))
      yield* meeting.reloadRelationship('meetingAttendees', { include: 'user' });

    const attendeesNow = meeting.attendeesByUserId;
    const createdById = this.use(SessionUser).userId;

    for (const userId of this.#removedUserIds) {
      const attendee = attendeesNow.get(userId);
      if (attendee && this.attendees.every((each) => each.userId !== userId)) yield* attendee.destroyRecord();
    }

    for (const { userId, attendance, edits } of this.attendees) {
      const attendee = attendeesNow.get(userId);

      if (!attendee) {
        // A colleague has removed this attendee. The attendee stays removed, unless the user has changed something about them.
        if (isStored && !edits) continue;

        const record = this.use(Store).create('meeting-attendee', { meeting, userId, createdById });
        yield* saveValues(record, { ...attendance, isPresent: attendance.isPresent && !isDuplicate });
      } else if (edits) {
        // A colleague has added this attendee, too, with the usual values. This sends only what the user has set differently.
        const changes = attendeesBefore.has(userId) ? edits : changedValues(EXPECTED, edits);
        if (!isEmptyObject(changes)) yield* saveValues(attendee, changes);
      }
    }
  }

  /** Returns the attendees of the saved or copied meeting. For a new one, these are the organizer and the plan's crew. */
  #firstAttendees(): DraftAttendee[] {
    const { meeting, source, safetyMeetingOf: plan } = this.props;
    const { user } = this.use(SessionUser);
    const savedAttendees = (meeting ?? source)?.attendeesByUserId;

    if (!savedAttendees) {
      const organizer = user ? [{ userId: user.id, name: user.name ?? '' }] : [];
      const people = uniqBy([...organizer, ...(plan ? crewMembersOf(plan) : [])], 'userId');

      return sortBy(people, 'name').map((person) => ({ ...person, attendance: EXPECTED }));
    }

    const attendees = [...savedAttendees].map(([userId, attendee]) => ({
      userId,
      name: nameOfAttendee(attendee),
      attendance: {
        locationKind: attendee.locationKind,
        isPresenceRequired: attendee.isPresenceRequired,
        isPresent: Boolean(meeting) && attendee.isPresent,
      },
    }));

    return sortBy(attendees, 'name');
  }
}
