import type { Row } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import { costCodesSeed } from '../cost-codes/cost-codes.seed';
import { craftsSeed } from '../crews/crafts.seed';
import { membersOf, plannersOf } from '../people/members';
import { plansSeed } from '../plans/plans.seed';
import { addPayItem } from './add-pay-item';
import { PAY_ITEMS, type PayItem } from './pay-items';
import { projectClassificationsSeed } from './project-classifications.seed';

/** The size of the project at each of the first job sites, as a multiple of the pay items' quantities. */
const SCALES = [1, 1.6, 0.8, 1.2];
const WAGES = { Operator: [56.5, 45.2], Laborer: [49.15, 34.1] };
const DAYS_PER_PHASE = 10;
const FORECAST_TRUCKING_PRICE = 9.75;

export const projectsSeed = seed(
  'projects',
  [plansSeed, craftsSeed, costCodesSeed, projectClassificationsSeed],
  (tools) => {
    const { db } = tools;
    const plans = db.all('job-production-plans').filter((plan) => !plan.flag('is-template'));

    for (const plan of plans) addCostCodes(plan);

    for (const [index, scale] of SCALES.entries()) {
      const jobSite = db.get('job-sites', index + 1);
      const ownPlans = plans.filter((plan) => plan.one('job-site') === jobSite);
      const project = addProject(jobSite, ownPlans, tools);

      for (const [item, phaseItem] of addPhases(project, scale)) {
        for (const plan of ownPlans) book(plan, item, phaseItem, tools);
      }
      addForecast(project);
      addWages(project);
    }
  },
);

const haulsOf = (plan: Row, { material }: PayItem) =>
  plan
    .many('job-production-plan-segments')
    .filter((segment) => segment.one('material-type')?.text('name').includes(material));

function addCostCodes(plan: Row): void {
  const codes = plan.many('customer.cost-codes');

  for (const item of PAY_ITEMS.filter((payItem) => haulsOf(plan, payItem).length > 0)) {
    const code = codes.find((each) => each.text('code') === item.costCode);
    const hauls = haulsOf(plan, item);
    const materials = plan
      .many('job-production-plan-material-types')
      .filter((material) =>
        hauls.some((haul) => haul.one('material-type') === material.one('material-type')),
      );

    plan.db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
    for (const segment of hauls) segment.set({ 'cost-code': code });
    for (const material of materials) material.set({ 'default-cost-code': code });
  }
}

function addProject(jobSite: Row, plans: readonly Row[], { db, calendar }: SeedTools): Row {
  const customer = db.get('customers', 1);
  const developer = db.get('developers', 1);

  const project = db.add('projects', {
    name: jobSite.text('name'),
    number: jobSite.text('external-job-number'),
    'due-on': calendar.day(20 + 10 * Number(jobSite.id)),
    broker: customer.one('broker'),
    developer,
    'project-manager': membersOf(customer, 'Project Manager')[0],
    estimator: plannersOf(customer).at(-1),
  });

  const bid = db.add('project-estimate-sets', { project, name: 'Bid' });
  const forecast = db.add('project-estimate-sets', { project, name: 'Forecast', 'backup-estimate-set': bid });
  const possible = db.add('project-estimate-sets', {
    project,
    name: 'Best Case',
    'backup-estimate-set': bid,
  });
  project.set({
    'bid-estimate-set': bid,
    'actual-estimate-set': forecast,
    'possible-estimate-set': possible,
  });

  const admission = db.add('project-customers', { project, customer });
  for (const code of customer.many('cost-codes').filter((row) => row.flag('is-active'))) {
    db.add('project-cost-codes', { project, customer, 'project-customer': admission, 'cost-code': code });
  }

  for (const trucker of project.many('broker.truckers')) db.add('project-truckers', { project, trucker });
  db.add('project-subscriptions', { project, user: project.one('project-manager') });

  const materials = plans.flatMap((plan) => plan.many('job-production-plan-material-types.material-type'));
  for (const type of new Set(materials)) db.add('project-material-types', { project, 'material-type': type });
  for (const plan of plans) plan.set({ project, developer });

  return project;
}

function addPhases(project: Row, scale: number): (readonly [PayItem, phaseItem: Row])[] {
  const { db } = project;

  return [...groupToMap(PAY_ITEMS, ({ phase }) => phase)].flatMap(([name, items], index) => {
    const phase = db.add('project-phases', { project, name, sequence: index });

    db.add('project-phase-dates-estimates', {
      'project-phase': phase,
      'project-estimate-set': project.one('bid-estimate-set'),
      'start-date': db.calendar.day((index - 2) * DAYS_PER_PHASE - 3),
      'end-date': db.calendar.day(index * DAYS_PER_PHASE),
    });

    return items.map(
      (item) => [item, addPayItem(project, phase, { ...item, tons: Math.round(item.tons * scale) })] as const,
    );
  });
}

function addWages(project: Row): void {
  for (const [name, [basic, fringe]] of Object.entries(WAGES)) {
    project.db.add('project-labor-classifications', {
      project,
      'labor-classification': project.db.where('labor-classifications', { name })[0],
      'basic-hourly-rate': basic,
      'fringe-hourly-rate': fringe,
    });
  }
}

/** Adds a forecast for trucking. All other items keep the bid. */
function addForecast(project: Row): void {
  for (const item of project.many('project-phases.project-phase-revenue-items.project-phase-cost-items')) {
    if (item.one('project-resource-classification')?.text('name') !== 'Trucking') continue;

    project.db.add('project-phase-cost-item-price-estimates', {
      'project-phase-cost-item': item,
      'project-estimate-set': project.one('actual-estimate-set'),
      'created-by': project.one('project-manager'),
      estimate: { mean: FORECAST_TRUCKING_PRICE },
    });
  }
}

/** Books a plan's tons against a pay item, with actuals once the plan is complete. */
function book(plan: Row, item: PayItem, phaseItem: Row, { db, random }: SeedTools): void {
  const planned = sumBy(haulsOf(plan, item), (segment) => segment.number('quantity'));
  if (planned === 0) return;

  const ofItem = { 'job-production-plan': plan, 'project-phase-revenue-item': phaseItem };
  const booking = db.add('job-production-plan-project-phase-revenue-items', { ...ofItem, quantity: planned });
  if (plan.text('status') !== 'complete') return;

  const done = {
    'job-production-plan': plan,
    'job-production-plan-project-phase-revenue-item': booking,
    quantity: Math.round(planned * random.decimal(0.92, 1.05)),
  };
  const actual = db.add('project-phase-revenue-item-actuals', {
    ...ofItem,
    ...done,
    'revenue-date': plan.get('start-on'),
    'created-by': plan.one('project-manager'),
  });

  for (const costItem of phaseItem.many('project-phase-cost-items')) {
    db.add('project-phase-cost-item-actuals', {
      ...done,
      quantity: Math.round(done.quantity * random.decimal(0.94, 1.1)),
      'project-phase-cost-item': costItem,
      'project-phase-revenue-item-actual': actual,
    });
  }
}
