import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { planPageSeed } from '../plans/page/plan-page.seed';
import { timeSheetsSeed } from '../time-sheets/time-sheets.seed';

const ALLOCATION_PATHS_BY_RESOURCE: Record<string, string> = {
  Material: 'material-transactions.material-transaction-cost-code-allocation',
  Trucking: 'tender-job-schedule-shifts.time-cards.time-card-cost-code-allocation',
};

export const projectItemsSeed = seed('project-items', [planPageSeed, timeSheetsSeed], ({ db }) => {
  const [sheet] = db.all('time-sheet-cost-code-allocations');

  for (const actual of db.all('project-phase-cost-item-actuals')) {
    const path =
      ALLOCATION_PATHS_BY_RESOURCE[
        actual.one('project-phase-cost-item.project-resource-classification')?.text('name') ?? ''
      ];

    actual.set({
      'cost-code-allocation': (path ? actual.many(`job-production-plan.${path}`)[0] : sheet) ?? null,
    });
  }

  addExtraWork(db.get('projects', 1));
  addCancelledWork(db.get('projects', 1));
  addEmptyProject(db.get('projects', 1));
});

/** Adds a cancelled plan, which keeps its planned amounts. */
function addCancelledWork(project: Row): void {
  const [plan] = project.db.where('job-production-plans', {
    status: 'cancelled',
    'job-name': project.text('name'),
  });
  const [item] = project.many('project-phases.project-phase-revenue-items');
  if (!plan || !item) return;

  plan.set({ project });
  project.db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': plan,
    'project-phase-revenue-item': item,
    quantity: 450,
  });
}

/** Adds a project that was won yesterday, so it has no estimates and no plans yet. */
function addEmptyProject(other: Row): void {
  other.db.add('projects', {
    name: 'Harbor Road Bridge Approach',
    number: '26-140',
    broker: other.one('broker'),
    developer: other.one('developer'),
    'project-manager': other.one('project-manager'),
  });
}

/**
 * Adds two unusual items. Patching is shared by two phases, and produced by machines of a generic resource tree. The other item was
 * never bid.
 */
function addExtraWork(project: Row): void {
  const { db } = project;
  const unit = (name: string) => db.where('unit-of-measures', { name })[0];
  const bid = { 'project-estimate-set': project.one('bid-estimate-set') };

  const equipment = db.add('project-resource-classifications', { name: 'Equipment' });
  const compaction = db.add('project-resource-classifications', { name: 'Compaction', parent: equipment });
  const rollers = db.add('project-resource-classifications', { name: 'Rollers', parent: compaction });

  const machines = db.add('project-cost-classifications', { name: 'Machine Costs' });
  const costs = [
    { name: 'Skid Steer', resource: equipment, price: 145 },
    { name: 'Plate Compactor', resource: compaction, price: 38 },
    { name: 'Tandem Roller', resource: rollers, price: 165 },
  ].map(({ name, resource, price }) => ({
    resource,
    price,
    classification: db.add('project-cost-classifications', {
      name,
      parent: machines,
      'default-project-resource-classification': resource,
      'default-unit-of-measure': unit('Hour'),
    }),
  }));

  const addItem = (description: string, number: string, quantity: number | null) =>
    db.add('project-revenue-items', {
      project,
      description,
      'external-developer-revenue-item-id': number,
      'developer-quantity-estimate': quantity,
      'unit-of-measure': unit('Ton'),
    });

  addItem('Temporary Ramps', '4490', null);

  const patching = { 'project-revenue-item': addItem('Pavement Patching', '4420', 400) };
  db.add('project-revenue-item-quantity-estimates', { ...bid, ...patching, estimate: { mean: 400 } });
  db.add('project-revenue-item-price-estimates', {
    ...bid,
    ...patching,
    kind: 'explicit',
    'price-per-unit-explicit': 58,
  });

  // The forecast is for more patching than was bid, at a better price.
  const forecast = { 'project-estimate-set': project.one('actual-estimate-set') };
  db.add('project-revenue-item-price-estimates', {
    ...forecast,
    ...patching,
    kind: 'explicit',
    'price-per-unit-explicit': 61,
  });

  for (const phase of project.many('project-phases').slice(0, 2)) {
    const share = {
      'project-phase-revenue-item': db.add('project-phase-revenue-items', {
        ...patching,
        'project-phase': phase,
        'quantity-strategy': 'direct',
      }),
    };
    db.add('project-phase-revenue-item-quantity-estimates', { ...bid, ...share, estimate: { mean: 170 } });

    db.add('project-phase-revenue-item-quantity-estimates', {
      ...forecast,
      ...share,
      estimate: { mean: 215 },
    });

    for (const { classification, resource, price } of costs) {
      const cost = {
        'project-phase-cost-item': db.add('project-phase-cost-items', {
          ...share,
          'project-cost-classification': classification,
          'project-resource-classification': resource,
          'unit-of-measure': unit('Hour'),
        }),
      };
      db.add('project-phase-cost-item-price-estimates', { ...bid, ...cost, estimate: { mean: price } });
      db.add('project-phase-cost-item-quantity-estimates', {
        ...bid,
        ...cost,
        estimate: { mean: 24 },
        'revenue-item-quantity-basis': 170,
      });
    }
  }
}
