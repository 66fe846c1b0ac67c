import type { Row } from '@demo/database/row';
import type { PayItem } from './pay-items';

/** Adds a revenue item that one phase produces alone, with its cost items and their bid. Returns the phase's share. */
export function addPayItem(project: Row, phase: Row, item: PayItem): Row {
  const { db } = project;
  const named = (type: string, name: string) => db.where(type, { name })[0];
  const costCode = (code: string) => project.many('cost-codes').find((row) => row.text('code') === code);

  const ton = named('unit-of-measures', 'Ton');
  const revenueClass = named('project-revenue-classifications', item.name);
  const bid = {
    'project-estimate-set': project.one('bid-estimate-set'),
    'created-by': project.one('estimator'),
  };
  const bidQuantity = { ...bid, estimate: { mean: item.tons } };

  const revenueItem = db.add('project-revenue-items', {
    project,
    description: item.name,
    'external-developer-revenue-item-id': item.number,
    'developer-quantity-estimate': item.tons,
    'revenue-classification': revenueClass,
    'unit-of-measure': ton,
  });
  db.add('project-revenue-item-quantity-estimates', { ...bidQuantity, 'project-revenue-item': revenueItem });
  db.add('project-revenue-item-price-estimates', {
    ...bid,
    'project-revenue-item': revenueItem,
    kind: 'explicit',
    'price-per-unit-explicit': item.price,
  });

  const phaseItem = db.add('project-phase-revenue-items', {
    'project-phase': phase,
    'project-revenue-item': revenueItem,
    'project-revenue-classification': revenueClass,
    'quantity-strategy': 'direct',
  });
  db.add('project-phase-revenue-item-quantity-estimates', {
    ...bidQuantity,
    'project-phase-revenue-item': phaseItem,
  });

  for (const [resource, price] of Object.entries(item.costs)) {
    const costItem = db.add('project-phase-cost-items', {
      'project-phase-revenue-item': phaseItem,
      'project-cost-classification': named('project-cost-classifications', resource),
      'project-resource-classification': named('project-resource-classifications', resource),
      'cost-code': costCode(resource === 'Trucking' ? '900' : item.costCode),
      'unit-of-measure': ton,
    });
    const ofItem = { 'project-phase-cost-item': costItem };

    db.add('project-phase-cost-item-price-estimates', { ...bid, ...ofItem, estimate: { mean: price } });
    db.add('project-phase-cost-item-quantity-estimates', {
      ...bidQuantity,
      ...ofItem,
      'revenue-item-quantity-basis': item.tons,
    });
  }

  return phaseItem;
}
