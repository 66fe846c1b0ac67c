import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    'lineups.show': { title: 'Lineup', path: 'show', page: () => import('./screens/window.view') },
  }),
  mount(CUSTOMER, {
    'lineups.show': {
      layout: () => import('./screens/lineup-frame.route'),
      page: () => import('./screens/lineup.view'),
    },
    'lineups.show.delete': { title: 'Delete', page: () => import('./screens/delete-lineup.view') },
  }),
];
