import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

export const routes = mount(BRANCH, {
  'equipment-rentals': {
    title: 'Equipment Rentals',
    page: () => import('./screens/rentals.view'),
    sidebar: { beside: 'Equipment', icon: 'key' },
  },
  'equipment-rentals.new': {
    title: 'New',
    page: () => import('./screens/new-rental.view'),
    admits: ['isUserBranchManager'],
  },
  'equipment-rentals.show': {
    layout: () => import('./screens/rental.route'),
    page: () => import('./screens/rental.view'),
  },
  'equipment-rentals.show.edit': { title: 'Edit', page: () => import('./screens/edit-rental.view') },

  ...referenceRoutes('equipment-suppliers', () => import('./suppliers'), {
    title: 'Equipment Suppliers',
    sidebar: { beside: 'Equipment', icon: 'warehouse' },
  }),
});
