import { mount } from '@core/router/tree/mount';
import { ADMIN, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

const shared = {
  'material-types.new': { title: 'New', page: () => import('./screens/new-type.view') },
  'material-types.show': {
    layout: () => import('./screens/material-type.route'),
    page: () => import('./screens/type.view'),
  },
  'material-types.show.edit': { title: 'Edit', page: () => import('./screens/edit-type.view') },
};

export const routes = [
  mount('browse', {
    'material-types': { redirect: 'browse.admin.material-types' },
    'material-types.show': { page: () => import('./screens/open-type.view') },
  }),

  mount(ADMIN, {
    ...shared,
    'material-types': {
      title: 'Material Types',
      page: () => import('./screens/admin-types.view'),
      sidebar: { group: 'Directory', icon: 'material-type' },
    },
    'material-types.show.destroy': { title: 'Delete', page: () => import('./screens/delete-type.view') },
  }),

  mount(MATERIAL_SUPPLIER, {
    ...shared,
    'material-types': { title: 'Material Types', page: () => import('./screens/supplier-types.view') },
    ...referenceRoutes('material-type-conversions', () => import('./conversions'), {
      title: 'Material Type Conversions',
    }),
    'material-types.show.edit.destroy': { title: 'Delete', page: () => import('./screens/delete-type.view') },
  }),
];
