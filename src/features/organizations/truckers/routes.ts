import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    truckers: {
      page: () => import('./screens/truckers.view'),
      sidebar: { icon: 'trucker', isMain: true },
    },
    'truckers.search': { title: 'Search', page: () => import('./screens/search-truckers.view') },
    'truckers.new': { title: 'New', page: () => import('./screens/new-trucker.view') },
  }),

  mount('browse', {
    truckers: {
      title: 'Truckers',
      page: () => import('./screens/all-truckers.view'),
      admits: ['isAdmin'],
      sidebar: { scope: 'admin', icon: 'trucker' },
    },
    'truckers.search': { title: 'Search', page: () => import('./screens/search-all-truckers.view') },
  }),
];
