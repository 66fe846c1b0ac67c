import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { openTimeSheetForm } from '@features/time-sheets/sheet-form/open-time-sheet-form';
import { isBefore } from '@lib/dates/compare-dates';
import { validDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { hoursBetween } from '@lib/dates/instant';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { hasEnded } from '@records/validators/hours-rules';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { OpenSheet } from '../bulk/open-sheets';
import { pastWeek } from './driver-day-filters';

export type DriverDay = RecordOf<'trucker-shift-set'>;

/** A day without a sheet is "upcoming", then "pending" once the work is likely over, and also "missing" a day after its start. */
const PENDING_AFTER_HOURS = 8;
const MISSING_AFTER_HOURS = 24;
const LINE_ITEMS = 'time-sheet.time-sheet-line-items';

export const DRIVER_DAY_QUERY = {
  sort: 'id',
  include: [
    'trucker',
    'time-sheet',
    LINE_ITEMS,
    ...[
      'cost-code',
      'craft-class',
      'job-production-plan',
      'implicit-job-production-plan',
      'explicit-job-production-plan',
    ].map((key) => `${LINE_ITEMS}.${key}`),
    'trailer-classification',
    'time-sheet.time-sheet-status-changes',
    'time-sheet.time-sheet-status-changes.changed-by',
    'time-sheet.time-sheet-no-shows.changed-by',
    'time-sheet.file-attachments',
    'driver',
    'tender-job-schedule-shifts.job-schedule-shift.job.job-production-plan',
  ],
  meta: {
    time_sheet:
      'current_user_can_submit,current_user_can_reject,current_user_can_approve,external_employee_id',
  },
};

interface Scope {
  trucker: string;
  startOn: string;
  endOn: string;
  driver: string;
  trailerClassification: string;
}

/** Loads the driver days between the dates. Without dates, those of the past week. */
export function* loadDriverDays(
  owner: Pick<Owner, 'use'>,
  { trucker, startOn, endOn, driver, trailerClassification }: Scope,
): Flow<DriverDay[]> {
  const today = owner.use(NavHierarchy).today;
  const defaultDays = pastWeek(today);

  return yield* owner.use(QueryAll).perform('trucker-shift-set', {
    ...DRIVER_DAY_QUERY,
    filter: {
      trucker,
      'start-on-min': validDay(startOn) ?? defaultDays.startOn,
      'start-on-max': validDay(endOn) ?? defaultDays.endOn,
      driver: driver || undefined,
      trailer_classification: trailerClassification || undefined,
    },
  });
}

export function hasStatus({ timeSheet, earliestStartAt }: DriverDay, status: string, now: Date): boolean {
  if (!status || status === 'all') return true;
  if (timeSheet) return timeSheet.status === status;

  const hours = hoursBetween(earliestStartAt ?? now, now);

  if (status === 'upcoming') return hours < PENDING_AFTER_HOURS;

  return (
    (status === 'pending' && hours >= PENDING_AFTER_HOURS) ||
    (status === 'missing' && hours >= MISSING_AFTER_HOURS)
  );
}

/** Loads the time cards, which say when a driver was done. If the user may not see them, the schedule counts. */
export function* loadTimeCards(owner: Pick<Owner, 'use'>, days: readonly DriverDay[]): Flow {
  const ids = days.map(({ id }) => id);
  const include = 'tender-job-schedule-shifts.time-cards';

  yield* orIfRefused(owner.use(QueryAll).byIds('trucker-shift-set', ids, { include }), undefined);
}

/**
 * Whether the day's last shift has ended, by its time card or else by its schedule. Before that, a sheet could have only planned
 * hours.
 */
export function isOver({ tenderJobScheduleShifts: shifts }: DriverDay, now: Date): boolean {
  return shifts.every((shift) => {
    const [card] = shift.hasReceived('timeCards') ? shift.timeCards : [];
    return shift.cancelledAt || hasEnded(card?.endAtDate ?? shift.endAt, now);
  });
}

/**
 * "Not on the sheet: 1 shift", if that shift began after the day's sheet was handed in. A driver who was sent home before the start hands in
 * the sheet for a shift that is still ahead. Then only shifts count that the driver got later.
 */
export function describeMissingShifts({ timeSheet, tenderJobScheduleShifts: shifts }: DriverDay) {
  const handedInAt = timeSheet?.isEditable ? null : timeSheet?.latestStatusChange?.changedAt;
  const hadBegun = shifts.some(({ startAt }) => isBefore(startAt, handedInAt));
  const later = shifts.filter(
    ({ cancelledAt, startAt, sellerOperationsContactAssignedAt: assignedAt }) =>
      !cancelledAt && isBefore(handedInAt, startAt) && (hadBegun || isBefore(handedInAt, assignedAt)),
  );

  return later.length > 0 ? `Not on the sheet: ${countOf(later.length, 'shift')}` : null;
}

export function plansOf(day: DriverDay): RecordOf<'job-production-plan'>[] {
  return uniqBy(compact(day.tenderJobScheduleShifts.map((shift) => shift.jobProductionPlan)), 'id');
}

export function titleOf(day: DriverDay): string {
  return joinPresent([day.driver?.name ?? 'No driver', formatDay(day.startOn)], ' · ');
}

export function* openDriverDaySheet(day: DriverDay): Flow<OpenSheet> {
  const { timeSheet } = day;

  const form = yield* openTimeSheetForm(day.app, {
    timeSheet,
    subjectId: day.id,
    subjectModelName: 'trucker-shift-set',
    ...(!timeSheet && { startAt: day.parkingSiteStartAt ?? day.earliestStartAt, timeZoneId: day.timeZoneId }),
  });

  const title = joinPresent([titleOf(day), describeMissingShifts(day)], ' · ');
  return new OpenSheet(day.id, title, form, {
    plans: plansOf(day),
    brokerId: day.brokerId,
    truckerId: day.truckerId,
  });
}
