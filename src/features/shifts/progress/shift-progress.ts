import { addHours } from '@lib/dates/instant';
import { isCheckedIn } from '@lib/hauling/work-done';
import type { Maybe } from '@lib/values/presence';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import { type ApprovedWork, isApprovedByForeman } from '@records/time-cards/approval-processes';

const UPCOMING_HOURS = 2;

/** The sections of a shift's page for each status, in their order. */
const SECTIONS = {
  'shift-cancelled': ['cancelled', 'broadcasts'],
  created: ['broadcasts', 'created'],
  upcoming: ['broadcasts', 'check-out', 'check-in', 'created'],
  started: ['broadcasts', 'check-out', 'material-transaction', 'check-in', 'created'],
  'has-check-in': ['material-transaction', 'broadcasts', 'check-out'],
  'is-over-max-hours': ['material-transaction', 'broadcasts', 'check-out'],
  'time-card-not-submitted': ['submit-time-card'],
  'time-card-pre-approving': ['time-card-review'],
  'time-card-submitted': ['time-card-submitted'],
  'time-card-approved': ['complete'],
} as const;

/** How far a working shift has come, as its driver sees it. */
export type ShiftProgress = keyof typeof SECTIONS;
export type ShiftSection = (typeof SECTIONS)[ShiftProgress][number];

/** The fields that the full record and its light copies have in common. */
export interface ProgressingShift {
  startAt: Maybe<Date>;
  cancelledAt: Maybe<Date>;
  serviceEvents: readonly { isNew: boolean }[];
  timeCards: readonly { isNew: boolean; status: Maybe<string>; submitAt: Maybe<Date> }[];
}

export function shiftStatus(shift: ProgressingShift, now: Date): ShiftProgress {
  const { startAt } = shift;
  const card = shift.timeCards.find(({ isNew }) => !isNew);

  if (shift.cancelledAt) return 'shift-cancelled';

  if (card?.status === 'editing' || card?.status === 'rejected')
    return card.submitAt ? 'time-card-pre-approving' : 'time-card-not-submitted';
  if (card) return card.status === 'approved' ? 'time-card-approved' : 'time-card-submitted';

  if (startAt && now > addHours(startAt, MAX_WORK_HOURS)) return 'is-over-max-hours';
  if (isCheckedIn(shift)) return 'has-check-in';
  if (startAt && now > startAt) return 'started';

  return startAt && now > addHours(startAt, -UPCOMING_HOURS) ? 'upcoming' : 'created';
}

export function eventKindsForShiftStatus(status: ShiftProgress): readonly ShiftSection[] {
  return SECTIONS[status];
}

/** Whether the user can check out, which creates the time card. Not if the foreman enters the hours. */
export function canCheckOut(
  shift: ApprovedWork & { startAt: Maybe<Date> },
  { isAdmin, now }: { isAdmin: boolean; now: Date },
): boolean {
  if (!shift.startAt) return false;

  return isAdmin || (!isApprovedByForeman(shift) && now > shift.startAt);
}
