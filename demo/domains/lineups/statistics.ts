/*
 * Works out two kinds of figures from the lineups of a branch. One compares each trucker's shifts
 * on a lineup with the days before it. The other is the share of shifts offered in a window,
 * stored when a dispatch status is created. Both find their lineups through the broker of the
 * lineup's customer.
 */
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import type { DayPart } from '@lib/dates/day-parts';
import { groupToMap } from '@lib/lists/group-by';
import { medianWithZeros } from '@lib/numbers/statistics';
import { lineupWindow } from '@records/lineups/lineup-window';

const RECENT_DAYS = 14;

/**
 * Rows are compared by identity, so this relies on a link giving the same object as the branch
 * passed in. Without a branch the list is empty.
 */
const lineupsOf = (branch: Row | undefined) =>
  branch?.db.all('lineups').filter((lineup) => lineup.one('customer.broker') === branch) ?? [];

/** For each trucker, its shifts on this lineup and on the branch's recent days. */
function assignmentStatistics(lineup: Row) {
  const { calendar } = lineup.db;
  const dayOf = (row: Row) => calendar.dayOf(row.text('start-at-min'));
  const since = calendar.day(-RECENT_DAYS, dayOf(lineup));
  const branch = lineup.one('customer.broker');

  // The range includes its first day and excludes the lineup's own day: for a lineup on the 20th
  // it runs from the 6th to the 19th. It counts back from the lineup and not from today.
  const recent = lineupsOf(branch).filter((other) => since <= dayOf(other) && dayOf(other) < dayOf(lineup));
  // Lineups of the same day are counted together, and a day without lineups has no entry at all.
  const days = [...groupToMap(recent, dayOf).values()];

  return (branch?.many('truckers') ?? []).map((trucker) => {
    const countOn = (lineups: readonly Row[]) =>
      lineups
        .flatMap((each) => each.many('lineup-job-schedule-shifts'))
        .filter((shift) => shift.one('trucker') === trucker).length;
    const counts = days.map(countOn);

    // The extra 0 covers a branch without recent lineups, where `Math.max()` of nothing would give
    // -Infinity.
    return {
      trucker_id: trucker.id,
      assigned: countOn([lineup]),
      median: medianWithZeros(counts),
      max: Math.max(0, ...counts),
    };
  });
}

export const lineupStatistics = resource('lineups', {
  meta: { trucker_assignment_statistics: assignmentStatistics },
});

export const dispatchStatuses = resource('lineup-dispatch-statuses', {
  required: ['broker', 'window', 'date'],
  onCreate(status) {
    const { startAtMin, startAtMax } = lineupWindow(
      status.text('date'),
      status.text('window') as DayPart,
      status.db.calendar.zone,
    );

    // Instants are compared as text, which works because ISO strings in UTC sort by time. Both
    // ends of the window are included.
    const shifts = lineupsOf(status.one('broker'))
      .filter(
        (lineup) =>
          startAtMin.toISOString() <= lineup.text('start-at-min') &&
          lineup.text('start-at-min') <= startAtMax.toISOString(),
      )
      .flatMap((lineup) => lineup.many('lineup-job-production-plans.job-production-plan.job-schedule-shifts'))
      .filter((shift) => !shift.get('cancelled-at'));

    const offered = shifts.filter(
      (shift) =>
        shift.one('accepted-broker-tender-job-schedule-shift') ??
        shift.one('offered-broker-tender-job-schedule-shifts'),
    );

    // A fraction and not a percentage: 3 offered shifts out of 4 give 0.75. Without shifts the
    // value is null, since 0 / 0 would be NaN.
    status.set({ 'offered-pct': shifts.length > 0 ? offered.length / shifts.length : null });
  },
});

export const summaryRequests = resource('lineup-summary-requests', {
  required: ['level', 'start-at-min', 'start-at-max'],
});
