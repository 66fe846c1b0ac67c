import { emptyPage, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const PROJECTS = [BRANCH, CUSTOMER, DEVELOPER].map((perspective) => `${perspective}.projects.show`);
const ITEM = 'phases.show.revenue-items.show';

/** Addresses within a phase. Each opens the phase's page, and unfolds the item that it names. */
const WITHIN_PHASE = [
  'phases.show.revenue-items',
  ITEM,
  `${ITEM}.actual`,
  `${ITEM}.actual.show`,
  `${ITEM}.cost-items`,
  `${ITEM}.cost-items.show`,
  `${ITEM}.cost-items.show.actual`,
  `${ITEM}.cost-items.show.actual.show`,
];

export const routes = mount(PROJECTS, {
  'revenue-items': {
    title: 'Revenue Items',
    page: () => import('./screens/revenue-items.view'),
    sidebar: { group: 'Planning', icon: 'project-estimates', order: 1 },
  },
  'revenue-items.show': () => import('./screens/revenue-item.view'),

  phases: {
    title: 'Phases',
    page: () => import('./screens/phases.view'),
    sidebar: { group: 'Planning', icon: 'layers', order: 2 },
  },
  'phases.show': { layout: () => import('./screens/phase.view'), page: emptyPage },
  ...Object.fromEntries(WITHIN_PHASE.map((name) => [name, emptyPage])),

  'cost-item-checksum': {
    title: 'Cost Item Actuals',
    page: () => import('./screens/cost-item-checksum.view'),
    sidebar: { group: 'Reports', icon: 'project-actuals' },
  },
});
