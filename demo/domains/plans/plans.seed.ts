/*
 * Fills the database with plans on days counted from today. The reasons for cancellation come
 * first, because `addHistory` finds them by name. The written schedule follows, then the
 * templates, and last the random plans of a larger scale, so that the scheduled plans keep the
 * same low numbers at any scale. Both kinds of growth reuse `addScheduledPlan`, and one `Lookups`
 * object is handed to all the plans of a run.
 */
import type { Row } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { range } from '@lib/lists/range';
import { underscore } from '@lib/text/casing';
import type { PlanStatus } from '@records/plans/status/plan-statuses';
import { jobSitesSeed } from '../job-sites/job-sites.seed';
import { materialTypesSeed } from '../materials/material-types.seed';
import { peopleSeed } from '../people/people.seed';
import { trailerClassificationsSeed } from '../units/trailer-classifications.seed';
import { unitsSeed } from '../units/units.seed';
import { addPlan } from './add-plan';
import { KINDS_OF_WORK } from './kinds-of-work';
import { Lookups } from './lookups';

/**
 * Taken from the table itself, so a misspelled kind of work in the schedule does not compile.
 */
type Work = keyof typeof KINDS_OF_WORK;
type Entry = readonly [jobSiteId: number, work: Work, status: PlanStatus];

/** The plans of each day, counted from today. Plans are numbered in this order, so today's come first. */
// oxfmt-ignore
const SCHEDULE: readonly (readonly [day: number, entries: readonly Entry[]])[] = [
  [0, [[1, 'paving', 'editing'], [2, 'surface', 'approved'], [3, 'stone', 'approved'], [4, 'milling', 'approved']]],
  [0, [[5, 'patching', 'submitted'], [6, 'night', 'approved'], [7, 'paving', 'approved'], [8, 'patching', 'cancelled']]],
  [0, [[9, 'surface', 'approved'], [11, 'paving', 'approved']]],
  [1, [[1, 'surface', 'approved'], [2, 'paving', 'approved'], [4, 'night', 'submitted'], [7, 'surface', 'approved']]],
  [1, [[3, 'stone', 'editing'], [10, 'patching', 'rejected'], [11, 'surface', 'submitted']]],
  [2, [[2, 'surface', 'approved'], [3, 'paving', 'submitted'], [5, 'milling', 'editing'], [9, 'patching', 'approved']]],
  [3, [[4, 'paving', 'submitted'], [6, 'night', 'rejected'], [8, 'milling', 'editing']]],
  [4, [[5, 'paving', 'editing'], [7, 'stone', 'abandoned'], [12, 'paving', 'editing']]],
  [5, [[1, 'patching', 'editing'], [3, 'surface', 'editing'], [8, 'paving', 'submitted']]],
  [6, [[4, 'surface', 'editing'], [10, 'surface', 'editing']]],
  [-1, [[1, 'milling', 'complete'], [2, 'paving', 'approved'], [3, 'stone', 'complete'], [7, 'stone', 'complete']]],
  [-1, [[6, 'patching', 'scrapped'], [11, 'milling', 'complete']]],
  [-2, [[1, 'milling', 'complete'], [2, 'paving', 'complete'], [5, 'surface', 'cancelled'], [9, 'milling', 'complete']]],
  [-3, [[2, 'stone', 'complete'], [6, 'night', 'complete'], [10, 'stone', 'complete']]],
  [-4, [[4, 'patching', 'abandoned'], [3, 'stone', 'complete'], [12, 'patching', 'complete']]],
  [-5, [[2, 'stone', 'complete'], [5, 'patching', 'complete'], [7, 'stone', 'scrapped']]],
  [-6, [[6, 'milling', 'complete'], [9, 'patching', 'complete'], [8, 'stone', 'complete']]],
  [-7, [[2, 'milling', 'complete'], [1, 'patching', 'complete'], [11, 'patching', 'cancelled']]],
];

const TEMPLATES: readonly (readonly [jobSiteId: number, work: Work])[] = [
  [1, 'paving'],
  [2, 'night'],
  [7, 'stone'],
];

/**
 * The keys become the names of the reason types. `ENDINGS` here and the cancellations in the
 * plan-variety seed refer to them by name, so rename them together.
 */
const CANCELLATION_REASONS = {
  Weather: 'Rain or cold kept the crew from working.',
  'Equipment Failure': 'A paver, a mill or the plant broke down.',
  'Site Not Ready': 'Earlier work was not finished or not accepted.',
  'Customer Request': 'The owner moved or called off the work.',
};

/** The statuses that a plan passed on its way to each. */
const EARLIER_STATUSES: Record<PlanStatus, readonly PlanStatus[]> = {
  editing: [],
  submitted: ['editing'],
  abandoned: ['editing'],
  rejected: ['editing', 'submitted'],
  approved: ['editing', 'submitted'],
  complete: ['editing', 'submitted', 'approved'],
  cancelled: ['editing', 'submitted', 'approved'],
  scrapped: ['editing', 'submitted', 'approved'],
};

const ENDINGS: Partial<Record<PlanStatus, { comment: string; reason?: keyof typeof CANCELLATION_REASONS }>> =
  {
    rejected: { comment: 'The plant cannot make this mix that day.' },
    abandoned: { comment: 'Folded into next week’s work.' },
    cancelled: { comment: 'Rain is forecast all day.', reason: 'Weather' },
    scrapped: { comment: 'The paver threw a conveyor chain.', reason: 'Equipment Failure' },
  };

const REASON_TYPES = 'job-production-plan-cancellation-reason-types';
/**
 * Totals to reach, not numbers to add: plans that exist already count towards both.
 */
const LARGE_COMPANY = { plans: 2000, today: 500 };
/**
 * Days are counted from today. Unlike the totals above, `plansPerDay` comes on top of the
 * scheduled plans.
 */
const BUSY_COMPANY = { firstDay: -6, lastDay: 3, plansPerDay: 150 };

export const plansSeed = seed(
  'plans',
  [peopleSeed, jobSitesSeed, materialTypesSeed, unitsSeed, trailerClassificationsSeed],
  (tools) => {
    const { db, scale } = tools;
    const lookups = new Lookups();

    for (const [name, description] of Object.entries(CANCELLATION_REASONS)) {
      db.add(REASON_TYPES, { name, description, slug: underscore(name) });
    }

    for (const [day, entries] of SCHEDULE) {
      for (const entry of entries) addHistory(addScheduledPlan(tools, lookups, day, entry));
    }

    for (const [jobSiteId, work] of TEMPLATES) {
      // Without a start day a template belongs to no day, so it does not count among today's
      // plans. It gets no status history either.
      const template = { 'is-template': true, 'template-name': KINDS_OF_WORK[work].name, 'start-on': null };
      addPlan(db.get('job-sites', jobSiteId), template, KINDS_OF_WORK[work], lookups);
    }

    // Any other scale keeps just the schedule and the templates.
    if (scale === 'large') growLarge(tools, lookups);
    if (scale === 'busy') growBusy(tools, lookups);
  },
);

function addScheduledPlan(
  { db, calendar }: SeedTools,
  lookups: Lookups,
  day: number,
  [jobSiteId, work, status]: Entry,
): Row {
  // A coming plan must not be created in the future. Day 4 is capped at 0, so that plan was
  // created three days ago, while a plan of day -5 was created on day -8.
  const createdAt = calendar.at(Math.min(day, 0) - 3, '09:00');
  const values = { status, 'start-on': calendar.day(day), 'created-at': createdAt, 'updated-at': createdAt };

  return addPlan(db.get('job-sites', jobSiteId), values, KINDS_OF_WORK[work], lookups);
}

function addHistory(plan: Row): void {
  const { db } = plan;
  const status = plan.text('status') as PlanStatus;

  // Steps are 200 minutes apart, from the creation of the plan. A cancelled plan is edited at
  // 09:00, submitted at 12:20, approved at 15:40 and cancelled at 19:00. Completion is the
  // exception, at the end of the work. The planner makes the first two changes and the project
  // manager the later ones.
  const changes = [...EARLIER_STATUSES[status], status].map((step, index) =>
    db.add('job-production-plan-status-changes', {
      'job-production-plan': plan,
      status: step,
      'changed-by': plan.one(index < 2 ? 'planner' : 'project-manager'),
      'changed-at':
        step === 'complete'
          ? plan.get('end-at')
          : db.calendar.minutesAfter(index * 200, plan.text('created-at')),
    }),
  );

  // Statuses without an ending, such as `approved`, leave both values undefined. A rejected or
  // abandoned plan has a comment but no reason.
  const { comment, reason } = ENDINGS[status] ?? {};
  changes.at(-1)?.set({
    comment,
    'job-production-plan-cancellation-reason-type': reason && db.where(REASON_TYPES, { name: reason })[0],
  });
}

function growLarge(tools: SeedTools, lookups: Lookups): void {
  const { db, calendar, random } = tools;
  const siteCount = db.all('job-sites').length;
  const works = Object.keys(KINDS_OF_WORK) as Work[];
  // Counted before the loop adds anything. The schedule has 10 plans for today, so with no others
  // 490 are missing.
  const missingToday =
    LARGE_COMPANY.today - db.where('job-production-plans', { 'start-on': calendar.today }).length;

  // The templates count towards the total too: 57 scheduled plans and 3 templates leave 1940 to
  // add.
  for (const number of range(1, LARGE_COMPANY.plans - db.all('job-production-plans').length)) {
    // The first plans fill up today. The rest fall one to seven days before or after it, never on
    // day 0, so today stays at its target.
    const day = number <= missingToday ? 0 : random.integer(1, 7) * random.pick([-1, 1]);
    // Past work is complete. Listing `approved` twice makes it half of the picks for today and
    // later.
    const status =
      day < 0 ? 'complete' : random.pick(['approved', 'approved', 'submitted', 'editing'] as const);

    // The random number serves as an id, so the ids of job sites have to run from 1 without gaps.
    // These plans get no status history.
    addScheduledPlan(tools, lookups, day, [random.integer(1, siteCount), random.pick(works), status]);
  }
}

/** Adds plans, so that each day of a week and a half is as full as in the paving season. */
function growBusy(tools: SeedTools, lookups: Lookups): void {
  const { db, random } = tools;
  const siteCount = db.all('job-sites').length;
  const works = Object.keys(KINDS_OF_WORK) as Work[];

  for (const day of range(BUSY_COMPANY.firstDay, BUSY_COMPANY.lastDay)) {
    for (const _ of range(1, BUSY_COMPANY.plansPerDay)) {
      // Three of the four choices are `approved`, so most plans from today on are ready to run.
      const status =
        day < 0 ? 'complete' : random.pick(['approved', 'approved', 'approved', 'submitted'] as const);
      // Here the random plans get a history like the scheduled ones, so a completed plan has four
      // status changes.
      addHistory(
        addScheduledPlan(tools, lookups, day, [random.integer(1, siteCount), random.pick(works), status]),
      );
    }
  }
}
