/*
 * Works out what a change set does to a single plan, and holds the writes back until they are
 * wanted. The constructor runs through the kinds of change in turn; each reads the plan as it
 * still is, describes what would change, and queues the writes as steps. A change that is not
 * allowed adds an error in place of steps, and the later kinds are still examined, so one plan can
 * report several errors. `apply` runs the queue in the order in which it was filled.
 */
import type { Row, Values } from '@demo/database/row';
import { addDays, daysApart } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { addDaysInZone } from '@lib/dates/time-of-day';
import { humanize } from '@lib/text/casing';
import { movedDay } from '@records/plans/changes/days-offset';
import { PLAN_TRANSITIONS } from '@records/plans/status/plan-transitions';
import { cancelShiftsAhead } from '../plans/plan-statuses';
import { zoneOf } from '../plans/plan-times';

/**
 * A requested status outside this list is ignored, not reported as an error.
 */
export const NEW_STATUSES = ['submitted', 'approved', 'complete', 'cancelled', 'abandoned'] as const;

const MATERIALS = 'job-production-plan-material-types';
const SEGMENTS = 'job-production-plan-segments';

/** What each change of a change set replaces: the relationship, and the lists of the plan that have it. */
const REPLACEMENTS: Record<string, Record<string, readonly string[]>> = {
  'material-site': { 'material-site': [MATERIALS, SEGMENTS, 'job-production-plan-material-sites'] },
  'material-type': { 'material-type': [MATERIALS, SEGMENTS] },
  'cost-code': {
    'cost-code': [SEGMENTS, 'job-production-plan-cost-codes'],
    'default-cost-code': [MATERIALS],
  },
  'jpp-material-type-quality-control-classification': {
    'quality-control-classification': [
      `${MATERIALS}.job-production-plan-material-type-quality-control-requirements`,
    ],
  },
};

/** Parts that only link a plan to a record. A plan must not have two links to the same one. */
const LINKS = new Set(['job-production-plan-material-sites', 'job-production-plan-cost-codes']);

const nameOf = (row: Row) => row.text(row.is('cost-codes') ? 'code' : 'name');

/** The changes that a change set makes to one plan. A dry run lists them; only `apply` writes them. */
export class PlanEdit {
  readonly changes: string[] = [];
  readonly errors: string[] = [];

  /**
   * Writes that wait for `apply`, in the order in which they must run.
   */
  readonly #steps: (() => void)[] = [];

  constructor(
    private readonly change: Row,
    readonly plan: Row,
  ) {
    // This order is also the order of the descriptions and of the writes. The status comes last,
    // so its step finds the shifts already moved and their start sites replaced.
    this.#move();
    this.#setAttributes();
    this.#replaceParts();
    this.#replaceInspector();
    this.#setStatus();
  }

  /**
   * Does not look at `errors`, so the caller must. The queue is not emptied: a second call would
   * add a second status change to the history.
   */
  apply(): void {
    for (const step of this.#steps) step();
  }

  #write(row: Row, values: Values): void {
    this.#steps.push(() => row.set(values));
  }

  #move(): void {
    const { change, plan } = this;
    const from = plan.text('start-on');
    const offset = change.number('change-new-days-offset');
    // Without an offset there is nothing to move, so a locked plan gives no error here.
    if (!from || !offset) return;

    // A locked plan may still move if the same change set unlocks it. Only a stored `false` counts
    // as unlocking; an unset value leaves the lock in force.
    if (plan.flag('is-schedule-locked') && change.stored['change-new-is-schedule-locked'] !== false) {
      this.errors.push('The schedule is locked.');
      return;
    }

    const to = movedDay(from, offset, {
      skipSaturdays: change.flag('change-new-offset-skip-saturdays'),
      skipSundays: change.flag('change-new-offset-skip-sundays'),
    });
    // Skipped weekend days can make the real distance differ from the offset. If an offset of 1
    // takes a Friday to Monday, `days` is 3, and every date and time below moves by 3.
    const days = daysApart(from, to);
    this.changes.push(`${formatDay(from, 'ddd, MMM D')} → ${formatDay(to, 'ddd, MMM D')}`);

    for (const key of ['start-on', 'explicit-job-site-start-on'])
      if (plan.get(key)) this.#write(plan, { [key]: addDays(plan.text(key), days) });

    for (const part of ['job-schedule-shifts', 'labor-requirements', 'equipment-requirements'].flatMap(
      (key) => plan.many(key),
    )) {
      // The kinds of part do not all have the same fields, and a time that is not set stays unset.
      for (const key of ['start-at', 'end-at', 'start-at-min', 'start-at-max'])
        if (part.has(key) && part.get(key))
          this.#write(part, { [key]: addDaysInZone(part.text(key), days, zoneOf(plan)).toISOString() });
    }
  }

  #setAttributes(): void {
    const { change } = this;
    const [number, planner] = [change.text('change-job-number-new'), change.one('change-new-planner')];
    // Has three states: true locks, false unlocks, and anything else leaves the lock as it is.
    const isLocked = change.stored['change-new-is-schedule-locked'];

    const set = (values: Values, description: string) => {
      this.#write(this.plan, values);
      this.changes.push(description);
    };

    if (number) set({ 'job-number': number }, `Job number ${number}`);
    // Removing the planner wins over a new planner if the change set asks for both.
    if (change.flag('change-new-planner-nullify')) set({ planner: null }, 'No planner');
    else if (planner) set({ planner }, `Planner ${nameOf(planner)}`);
    if (typeof isLocked === 'boolean')
      set({ 'is-schedule-locked': isLocked }, isLocked ? 'Schedule locked' : 'Schedule unlocked');
  }

  #replaceParts(): void {
    for (const [word, holders] of Object.entries(REPLACEMENTS)) {
      this.#replace(
        word,
        Object.entries(holders).flatMap(([key, paths]) =>
          paths.map((path) => ({ key, parts: this.plan.many(path), isLink: LINKS.has(path) })),
        ),
      );
    }

    // Start sites are single fields of the plan and its shifts, not parts in a list, so
    // `REPLACEMENTS` does not cover them.
    const [old, site] = [
      this.change.one('change-old-material-site'),
      this.change.one('change-new-material-site'),
    ];
    if (!old || !site) return;

    if (this.plan.one('start-site') === old) this.#write(this.plan, { '_start-site': site.reference });
    for (const shift of this.plan.many('job-schedule-shifts'))
      if (shift.one('start-site') === old) this.#write(shift, { 'start-site': site });
  }

  #replaceInspector(): void {
    if (!this.change.one('change-old-inspector')) return;

    const parts = this.plan.db.where('job-production-plan-inspectors', {
      'job-production-plan-id': this.plan.id,
    });
    this.#replace('inspector', [{ key: 'user', parts, isLink: true }]);
  }

  /**
   * Takes all holders of one word together, so that a replacement is described once, however many
   * parts it touches. It needs both an old and a new record, and they must differ.
   */
  #replace(word: string, holders: readonly { key: string; parts: Row[]; isLink: boolean }[]): void {
    const [old, next] = [this.change.one(`change-old-${word}`), this.change.one(`change-new-${word}`)];
    if (!old || !next || old === next) return;

    const stepsBefore = this.#steps.length;

    for (const { key, parts, isLink } of holders) {
      // If the plan already links to the new record, the old link is removed instead of changed.
      // With links to A and B, replacing A by B leaves the one link to B; changing it would leave
      // two.
      const isThere = isLink && parts.some((part) => part.one(key) === next);

      for (const part of parts.filter((each) => each.one(key) === old))
        this.#steps.push(() => (isThere ? part.remove() : part.set({ [key]: next })));
    }

    // Describes the replacement only if some part held the old record.
    if (this.#steps.length > stepsBefore) this.changes.push(`${nameOf(old)} → ${nameOf(next)}`);
  }

  #setStatus(): void {
    const { change, plan } = this;
    const from = plan.text('status');
    const status = NEW_STATUSES.find((word) => word === change.text('change-new-status'));
    if (!status || status === from) return;

    // The table lists, for each target status, the statuses from which it can be reached.
    if (!PLAN_TRANSITIONS[status].from.some((allowed) => allowed === from)) {
      this.errors.push(`The status cannot change from ${from} to ${status}.`);
      return;
    }

    this.changes.push(`${humanize(from)} → ${humanize(status)}`);
    // One step keeps the status, its entry in the history and the cancelling of shifts together,
    // in that order.
    this.#steps.push(() => {
      plan.set({ status });
      plan.db.add('job-production-plan-status-changes', {
        'job-production-plan': plan,
        status,
        'changed-at': plan.db.calendar.now,
        'changed-by': change.get('_asked-by'),
      });

      if (status === 'cancelled' || status === 'abandoned') cancelShiftsAhead(plan);
    });
  }
}
