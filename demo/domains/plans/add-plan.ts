import type { Row, Values } from '@demo/database/row';
import { TITLES } from '../people/members';
import { type KindOfWork, KINDS_OF_WORK } from './kinds-of-work';
import { Lookups } from './lookups';
import { settlePlan } from './plans';

const MINUTES_PER_MILE = 2;

/** A whole plan at a job site, with its materials, segments, trailer class and hidden job. */
export function addPlan(
  jobSite: Row,
  values: Values = {},
  work: KindOfWork = KINDS_OF_WORK.paving,
  lookups = new Lookups(),
): Row {
  const { db } = jobSite;
  const planner = lookups.personFor(jobSite, TITLES.planner);

  const plan = db.add('job-production-plans', {
    customer: jobSite.one('customer'),
    'job-site': jobSite,
    'job-name': jobSite.text('name'),
    'job-number': jobSite.get('external-job-number'),
    'raw-job-number': jobSite.get('external-job-number'),
    'start-on': db.calendar.today,
    'start-time': work.startTime,
    notes: work.name,
    planner,
    'created-by': planner,
    'project-manager': lookups.personFor(jobSite, 'Project Manager'),
    'tons-per-cycle': 21,
    'material-site-minutes-per-cycle': 10,
    'cost-per-truck-hour': 118,
    'cost-per-crew-hour': 950,
    'are-shifts-expecting-time-cards': true,
    ...values,
  });

  addSteps(plan, jobSite, work, lookups);
  addTrucking(plan, work);
  settlePlan(plan);
  plan.one('zombie-job')?.set({ foreman: lookups.personFor(jobSite, TITLES.foreman) });

  return plan;
}

function addSteps(plan: Row, jobSite: Row, { steps }: KindOfWork, lookups: Lookups): void {
  const { db } = plan;
  const [ton] = db.where('unit-of-measures', { name: 'Ton' });
  const part = { 'job-production-plan': plan };

  for (const [index, step] of steps.entries()) {
    const segment = db.add('job-production-plan-segments', {
      ...part,
      description: step.description,
      'sequence-index': index,
    });

    if ('pauseMinutes' in step) {
      segment.set({ quantity: 0, 'quantity-per-hour': 0, 'non-production-minutes': step.pauseMinutes });
      continue;
    }

    const { type, site, miles } = lookups.sourceFor(jobSite, step.material);
    const haul = { 'material-type': type, 'material-site': site, quantity: step.tons };

    segment.set({
      ...haul,
      'quantity-per-hour': step.perHour,
      'non-production-minutes': 0,
      'planned-unproductive-minutes-per-hour': 6,
      'is-expecting-weighed-transactions': true,
    });
    db.add('job-production-plan-material-types', { ...part, ...haul, 'unit-of-measure': ton });
    addSite(plan, site, miles);
  }

  db.add('job-production-plan-display-unit-of-measures', { ...part, 'unit-of-measure': ton, importance: 0 });
}

function addSite(plan: Row, site: Row, miles: number): void {
  const known = plan.many('job-production-plan-material-sites.material-site');
  if (known.includes(site)) return;

  const minutes = Math.round(5 + miles * MINUTES_PER_MILE);
  if (known.length === 0) plan.set({ 'calculated-miles': miles, 'driving-minutes-per-cycle': 2 * minutes });

  plan.db.add('job-production-plan-material-sites', {
    'job-production-plan': plan,
    'material-site': site,
    'is-default': known.length === 0,
    'default-ticket-maker': site.flag('is-ticket-maker') ? 'material_site' : 'user',
    'calculated-travel-miles': miles,
    'calculated-travel-minutes': minutes,
  });
}

function addTrucking(plan: Row, { trailer }: KindOfWork): void {
  const { db } = plan;

  db.add('job-production-plan-trailer-classifications', {
    'job-production-plan': plan,
    'trailer-classification': db.where('trailer-classifications', { name: trailer })[0],
  });
  db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Transportation Hour',
    })[0],
  });
}
