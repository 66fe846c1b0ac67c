import { mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH } from '@session/navigation/perspectives';

const list = { title: 'Cost Indexes', page: () => import('./screens/cost-indexes.view') };

const children = {
  'cost-indexes.new': { title: 'New', page: () => import('./screens/new-cost-index.view') },
  'cost-indexes.show': {
    layout: () => import('./screens/cost-index.route'),
    page: () => import('./screens/cost-index.view'),
  },
  'cost-indexes.show.edit': { title: 'Edit', page: () => import('./screens/edit-cost-index.view') },
};

export const routes = [
  mount(ADMIN, {
    'cost-indexes': { ...list, sidebar: { group: 'Reference', icon: 'trend-up' } },
    ...children,
  }),
  mount(BRANCH, {
    'cost-indexes': {
      ...list,
      // Customers and truckers may read the indexes, because their rates follow them.
      admits: 'everybody',
      sidebar: { beside: 'Settings', icon: 'trend-up', rights: ['isMemberOfBranch'] },
    },
    ...children,
  }),
];
