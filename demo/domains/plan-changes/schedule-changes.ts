import type { Row, Values } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { dayOf } from '@lib/dates/day';
import { addClockSeconds, timeOf } from '@lib/dates/time-of-day';
import type {
  ScheduleChangeEntry,
  TimeKind,
} from '@records/plans/changes/job-production-plan-schedule-change';
import { bookingsOf, isAway, spanOf } from '../crews/availability';
import { leaveLineup } from '../lineups/lineups';
import { jobSiteStartOf, startOf, zoneOf } from '../plans/plan-times';
import { setWithVersion } from '../plans/versions';

const SHIFT_TIMES = ['start-at', 'end-at', 'start-at-min', 'start-at-max'];

/** Gathers what a change would write, so that a dry run and a real one cannot differ. */
class Rescheduling {
  readonly entries: ScheduleChangeEntry[] = [];
  readonly writes: [Row, Values][] = [];

  readonly #kind: TimeKind;

  constructor(
    private readonly change: Row,
    private readonly plan: Row,
  ) {
    this.#kind = change.text('time-kind') as TimeKind;

    this.#movePlan();
    this.#moveCrews();
    this.#moveSafetyMeeting();
    if (!change.flag('skip-update-shifts')) this.#moveShifts();
  }

  /** The people and machines that are booked elsewhere, or away, at the new time. Rows with the check switched off are left out. */
  get displaced(): Row[] {
    if (this.#kind === 'material_site' || this.change.flag('skip-update-crew-requirements')) return [];

    const crew = ['labor', 'equipment'].flatMap((kind) => this.plan.many(`${kind}-requirements`));
    return crew.filter((requirement) => {
      const resource = requirement.one('resource');
      if (!resource || !requirement.flag('is-validating-overlapping')) return false;

      const [start, end] = spanOf(requirement);
      if (!start || !end) return false;

      const moved = [this.#shifted(start), this.#shifted(end)] as const;
      return bookingsOf(resource, moved).some((other) => !crew.includes(other)) || isAway(resource, moved);
    });
  }

  #movePlan(): void {
    const { plan } = this;
    const [start, jobSiteStart] = [startOf(plan), jobSiteStartOf(plan)];

    if (start && this.#kind !== 'job_site') {
      this.#writeDayAndTime('start', this.#recordMove(plan, 'start_at', start));
    }
    if (!jobSiteStart) return;

    const moved =
      this.#kind === 'material_site'
        ? jobSiteStart
        : this.#recordMove(plan, 'job_site_start_at', jobSiteStart);

    if (this.#kind === 'job_site' && start && moved < start) {
      throw invalid('The job site cannot start before the material site.');
    }

    // The job-site start follows the material site's. It is saved only if it has a value of its own, or if one of the two moves alone.
    if (this.#kind !== 'both' || plan.get('explicit-job-site-start-time')) {
      this.#writeDayAndTime('explicit-job-site-start', moved);
    }
    if (!start) this.writes.push([plan, { 'start-on': dayOf(moved, zoneOf(plan)) }]);
  }

  #moveCrews(): void {
    if (this.#kind === 'material_site') return;

    for (const requirement of ['labor', 'equipment'].flatMap((kind) =>
      this.plan.many(`${kind}-requirements`),
    )) {
      const start = requirement.text('start-at-effective');
      if (!start) continue;

      if (this.change.flag('skip-update-crew-requirements')) {
        this.writes.push([requirement, { 'start-at': start, 'end-at': requirement.get('end-at-effective') }]);
      } else {
        this.#recordMove(requirement, 'start_at', start);
        this.#moveTimes(requirement, ['start-at', 'end-at']);
      }
    }
  }

  #moveSafetyMeeting(): void {
    const meeting = this.plan.one('safety-meeting');
    if (meeting && this.#kind !== 'material_site') this.#moveTimes(meeting, ['start-at', 'end-at']);
  }

  #moveShifts(): void {
    for (const shift of this.plan.many('job-schedule-shifts')) {
      const site = shift.one('start-site')?.is('material-sites') ? 'material_site' : 'job_site';
      if (shift.get('cancelled-at') || (this.#kind !== 'both' && this.#kind !== site)) continue;

      this.#recordMove(shift, 'start_at', shift.text('start-at'));
      this.#moveTimes(shift, SHIFT_TIMES);
    }
  }

  /** Adds the change of one time to the list, and returns the new time. */
  #recordMove(row: Row, attribute: string, before: string): string {
    const after = this.#shifted(before);
    this.entries.push({ class_name: row.reference.split('|')[0], attribute, via: this.#kind, before, after });

    return after;
  }

  #moveTimes(row: Row, keys: readonly string[]): void {
    for (const key of keys)
      if (row.get(key)) this.writes.push([row, { [key]: this.#shifted(row.text(key)) }]);
  }

  #writeDayAndTime(prefix: string, at: string): void {
    const zone = zoneOf(this.plan);

    this.writes.push([
      this.plan,
      { [`${prefix}-on`]: dayOf(at, zone), [`${prefix}-time`]: timeOf(at, zone) },
    ]);
  }

  /** Adds days on the clock: 7:00 stays 7:00 when the clocks change. */
  #shifted(instant: string): string {
    return addClockSeconds(instant, this.change.number('offset-seconds'), zoneOf(this.plan)).toISOString();
  }
}

export const scheduleChanges = resource('job-production-plan-schedule-changes', {
  required: ['job-production-plan', 'offset-seconds'],
  onCreate(change, context) {
    const plan = change.one('job-production-plan');

    if (!plan || !jobSiteStartOf(plan)) throw invalid('The plan has no start time to move.');
    if (plan.flag('is-schedule-locked')) throw invalid("The plan's schedule is locked.");

    const { entries, writes, displaced } = new Rescheduling(change, plan);
    change.set({
      'schedule-changes': entries,
      'nullified-resource-crew-requirement-ids': displaced.map(({ id }) => Number(id)),
    });
    if (change.flag('skip-persistence')) return;

    const oldDay = plan.get('start-on');
    for (const [row, values] of writes) setWithVersion(row, values, context);
    if (plan.get('start-on') !== oldDay) leaveLineup(plan);
    for (const requirement of displaced) requirement.set({ resource: null });

    const asked = ['offset-seconds', 'time-kind', 'skip-update-shifts', 'skip-update-crew-requirements'];
    const work = change.db.add('job-production-plan-schedule-change-works', {
      ...Object.fromEntries(asked.map((key) => [key, change.get(key)])),
      'job-production-plan': plan,
      'created-by': context.user,
      'work-results': { schedule_changes: entries },
    });
    change.set({ work });
  },
});
