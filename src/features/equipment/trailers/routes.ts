import { mount } from '@core/router/tree/mount';
import { BRANCH, TRUCKER } from '@session/navigation/perspectives';

export const routes = [
  mount(TRUCKER, {
    'equipment.trailers': {
      title: 'Trailers',
      page: () => import('./screens/trailers.view'),
      sidebar: { icon: 'trailer', rights: ['isManagerOfTrucker'] },
    },
    'equipment.trailers.show': {
      layout: () => import('./screens/trailer.route'),
      page: () => import('./screens/trailer.view'),
    },
    'equipment.trailers.show.edit': { title: 'Edit', page: () => import('./screens/edit-trailer.view') },
    'equipment.trailers.show.destroy': () => import('./screens/delete-trailer.view'),
  }),

  mount(BRANCH, {
    trailers: {
      title: 'Trailers',
      page: () => import('./screens/branch-trailers.view'),
      sidebar: { beside: 'Truckers', icon: 'trailer' },
    },
  }),
];
