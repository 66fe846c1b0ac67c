import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

const SIDEBAR = { beside: 'Equipment', rights: ['isMemberOfBranch'] } as const;

export const routes = mount(BRANCH, {
  'equipment-rentals': {
    title: 'Equipment Rentals',
    layout: () => import('./screens/rentals-section.route'),
    page: () => import('./screens/rentals.view'),
    sidebar: { ...SIDEBAR, icon: 'key' },
  },
  'equipment-rentals.new': { title: 'New', page: () => import('./screens/new-rental.view') },
  'equipment-rentals.show': {
    layout: () => import('./screens/rental.route'),
    page: () => import('./screens/rental.view'),
  },
  'equipment-rentals.show.edit': { title: 'Edit', page: () => import('./screens/edit-rental.view') },

  ...referenceRoutes('equipment-suppliers', () => import('./suppliers'), {
    title: 'Equipment Suppliers',
    sidebar: { ...SIDEBAR, icon: 'warehouse' },
  }),
});
