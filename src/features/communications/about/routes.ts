import { mount } from '@core/router/tree/mount';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

export const routes = [
  mount('', {
    about: {
      title: 'Help',
      page: () => import('./screens/about.view'),
      sidebar: { group: 'Other', icon: 'book' },
    },
  }),
  mount('about', {
    ...referenceRoutes('material-types', () => import('./lists/material-types'), { title: 'Material Types' }),
    'third-party-status': {
      title: 'Third Party Statuses',
      admits: ['isAdmin'],
      page: () => import('./screens/third-party-status.view'),
    },
  }),
];
