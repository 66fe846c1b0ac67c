import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { isPresent } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import { Confirm } from '@ui/overlays/confirm';
import { type Attendance, crewMembersOf, EXPECTED, newAttendance } from '../attendees/attendance';
import { problemWithTimes } from '../form/meeting-times';
import { MEETING_QUERY } from './meeting-query';

type Meeting = RecordOf<'meeting'>;
type Attendee = RecordOf<'meeting-attendee'>;

const DESCRIPTION_WAIT = { every: 2000, mostPasses: 25 };

const PLAN_INCLUDES = [
  'customer',
  'broker',
  'labor-requirements',
  'labor-requirements.resource',
  'labor-requirements.resource-classification',
];

/** Saves each change that the user makes on a meeting's page, and then loads the meeting again. */
export class MeetingChanges extends ViewState<{ meeting: Meeting }> {
  /** Reloads a safety meeting until it has a description. The server writes that some time after the meeting is saved. */
  readonly descriptionTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { meeting } = this.props;
    const until = () => !meeting.isSafetyMeeting || isPresent(meeting.description);

    yield* poll(this, { ...DESCRIPTION_WAIT, isGated: false, until }, () => meeting.reload());
  });

  /** Belongs to the app, not to the page. So everybody who is waiting to be added is added, even if the user leaves the page. */
  readonly addAttendeesTask = task(
    { app: this.app },
    { policy: 'enqueue' },
    (userIds: readonly string[]): Flow => this.#addAttendees(userIds),
  );

  readonly changeAttendeeTask = task(
    this,
    function* (attendee: Attendee, values: Partial<Attendance>): Flow<boolean> {
      return yield* this.#reloadAfter(trySave(attendee, values));
    },
  );

  readonly removeAttendeeTask = task(this, function* (attendee: Attendee): Flow {
    yield* this.#reloadAfter(tryDelete(attendee));
  });

  /** Goes on if the user leaves the page. Otherwise, some people would count as absent. */
  readonly markAllPresentTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* toTheEnd(this, () => this.#markAllPresent());
  });

  /** Sets the start or the end to the present time. A second click during the save does nothing. */
  readonly stampNowTask = task(this, { policy: 'drop' }, function* (field: 'startAt' | 'endAt'): Flow {
    const { startAt, endAt } = this.props.meeting;
    const now = this.use(Clock).now();
    const problem = problemWithTimes({ startAt, endAt, [field]: now });
    if (problem) {
      this.use(FlashMessages).error(problem);
      return;
    }

    // A time in the past was recorded, so replacing it needs a question. A time in the future was only planned.
    const recorded = this.props.meeting[field];
    if (recorded && recorded < now) {
      const question = {
        title: `Replace the ${field === 'startAt' ? 'start' : 'end'} that is on record?`,
        message: 'The meeting gets the present time instead.',
        confirmLabel: 'Replace',
      };
      if (!(yield* this.use(Confirm).ask(question))) return;
    }

    yield* toTheEnd(this, () => this.#change({ [field]: now }));
  });

  readonly setOrganizerTask = task(this, function* (organizerId: Meeting['organizerId']): Flow {
    yield* this.#change({ organizerId });
  });

  /** Adds plans, with their crews as attendees. This goes on if the user leaves the page. */
  readonly addPlansTask = task(
    this,
    { policy: 'drop' },
    function* (planIds: readonly string[]): Flow<boolean> {
      return yield* toTheEnd(this, () => this.#addPlans(planIds));
    },
  );

  readonly removePlanTask = task(this, function* (plan: RecordOf<'job-production-plan'>): Flow {
    yield* this.#reloadAfter(trySave(plan, { safetyMeeting: null }));
  });

  override setUp(): void {
    this.watch(
      () => this.props.meeting.isSafetyMeeting,
      (isSafetyMeeting) => isSafetyMeeting && this.descriptionTask.start(),
    );
  }

  *#change(values: Partial<Pick<Meeting, 'organizerId' | 'startAt' | 'endAt'>>): Flow {
    yield* this.#reloadAfter(trySave(this.props.meeting, values, { successMessage: 'Meeting saved.' }));
  }

  *#addAttendees(userIds: readonly string[]): Flow {
    const { meeting } = this.props;
    const createdById = this.use(SessionUser).userId;
    const added: (Attendance & { userId: string })[] = [];
    const isMissing = (userId: string) => !meeting.attendeeUserIds.includes(userId);

    for (const userId of uniq(userIds).filter((id) => isMissing(id))) {
      // After the user has left the page, this does not ask for their location.
      const attendance = this.isDestroyed ? EXPECTED : yield* newAttendance(this, userId);
      added.push({ userId, ...attendance });
    }

    // Loads the attendees again. This page or a colleague may have added some of them while the phone looked for its position.
    if (added.length > 0) yield* settled(meeting.reloadRelationship('meetingAttendees', { include: 'user' }));
    const records = added
      .filter(({ userId }) => isMissing(userId))
      .map((values) => this.use(Store).create('meeting-attendee', { meeting, createdById, ...values }));
    if (records.length === 0) return;

    yield* this.#reloadAfter(trySave(records));
  }

  *#markAllPresent(): Flow {
    for (const attendee of this.props.meeting.nonPresentAttendees) {
      if (!(yield* this.#reloadAfter(trySave(attendee, { isPresent: true })))) return;
    }
  }

  /** Returns whether all plans were added. The refused ones stay in the list from which the user chooses. */
  *#addPlans(planIds: readonly string[]): Flow<boolean> {
    const { meeting } = this.props;
    let isComplete = true;

    for (const id of planIds) {
      const plan = yield* this.use(Store).find('job-production-plan', id, {
        reload: true,
        include: PLAN_INCLUDES,
      });
      if (!(yield* trySave(plan, { safetyMeeting: meeting }))) {
        isComplete = false;
        continue;
      }

      yield* this.#addAttendees(crewMembersOf(plan).map(({ userId }) => userId));
    }

    yield* followUp(this, () => meeting.reload({ include: 'safety-meeting-job-production-plans' }));
    return isComplete;
  }

  *#reloadAfter(write: Run<boolean>): Flow<boolean> {
    const isSaved = yield* write;
    if (isSaved) yield* followUp(this, () => this.props.meeting.reload(MEETING_QUERY));

    return isSaved;
  }
}
