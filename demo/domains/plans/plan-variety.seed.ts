/*
 * Gives the seeded plans a business unit and a job colour, and adds quality requirements to the
 * coming plans of one job site. After that it adds cancelled plans from past weeks, each with a
 * single status change that holds the reason and comment. Because these come last, the loops above
 * do not touch them.
 */
import type { Rows } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { shiftsSeed } from '../shifts/shifts.seed';
import { addPlan } from './add-plan';
import { KINDS_OF_WORK } from './kinds-of-work';

/** The colours of the jobs, by job site. Planners colour a job to find its days at a glance. */
const JOB_COLORS: Readonly<Record<string, string>> = { 3: '#FF8C00', 4: '#06b6d4', 6: '#7c3aed' };

const REQUIREMENTS = [
  ['Density', 'every 500 ft'],
  ['Cores', 'one at each joint'],
] as const;

const EARLIER_CANCELLATIONS = [
  [-16, 2, 'Weather', 'Standing water on the base after the storm.'],
  [-23, 4, 'Site Not Ready', 'The airport has not released the taxiway.'],
  [-37, 1, 'Weather', 'Too cold to pave before noon.'],
  [-44, 3, 'Equipment Failure', 'The grader is in the shop.'],
  [-58, 2, 'Weather', 'Rain from early morning.'],
  [-71, 6, 'Customer Request', 'The county moved the lane closure.'],
] as const;

/** Varies the plans, so that filters, boards and the report on cancellations have something to tell apart. */
export const planVarietySeed = seed('plan-variety', [shiftsSeed], (tools) => {
  const { db, calendar } = tools;
  // The keys are row objects, so the lookup goes by identity. If a customer has several links, the
  // last one wins.
  const unitOf = new Map(
    db.all('business-unit-customers').map((link) => [link.one('customer'), link.one('business-unit')]),
  );

  for (const plan of db.all('job-production-plans')) {
    plan.set({
      'business-unit': unitOf.get(plan.one('customer')),
      'explicit-color-hex': JOB_COLORS[plan.one('job-site')?.id ?? ''] ?? null,
    });
  }

  for (const plan of db.where('job-production-plans', { 'job-site': db.get('job-sites', 2) })) {
    // Days compare as text, which works because the year comes first. Today's plans are included.
    if (plan.text('start-on') < calendar.today) continue;

    for (const [name, note] of REQUIREMENTS) {
      db.add('job-production-plan-material-type-quality-control-requirements', {
        'job-production-plan-material-type': plan.one('job-production-plan-material-types'),
        'quality-control-classification': named(db, 'quality-control-classifications', name),
        note,
      });
    }
  }

  for (const entry of EARLIER_CANCELLATIONS) addCancelledPlan(tools, entry);
});

function addCancelledPlan(
  { db, calendar }: SeedTools,
  [day, jobSiteId, reason, comment]: (typeof EARLIER_CANCELLATIONS)[number],
): void {
  // For day -16 the plan is created on day -19 at 09:00 and cancelled on day -17 at 16:20, the
  // afternoon before the work.
  const values = {
    status: 'cancelled',
    'start-on': calendar.day(day),
    'created-at': calendar.at(day - 3, '09:00'),
  };
  const plan = addPlan(db.get('job-sites', jobSiteId), values, KINDS_OF_WORK.surface);

  db.add('job-production-plan-status-changes', {
    'job-production-plan': plan,
    status: 'cancelled',
    comment,
    'changed-by': plan.one('planner'),
    'changed-at': calendar.at(day - 1, '16:20'),
    'job-production-plan-cancellation-reason-type': named(
      db,
      'job-production-plan-cancellation-reason-types',
      reason,
    ),
  });
}

/**
 * Gives undefined if nothing has that name, so the names in the tables above must match the seeded
 * rows exactly.
 */
function named(db: Rows, type: string, name: string) {
  return db.where(type, { name })[0];
}
