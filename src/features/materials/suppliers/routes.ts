import { mount } from '@core/router/tree/mount';
import { BRANCH, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = [
  mount('browse', {
    'material-suppliers': {
      title: 'Material Suppliers',
      page: () => import('./screens/all-suppliers.view'),
      admits: ['isAdmin'],
      sidebar: { scope: 'admin', group: 'Directory', icon: 'material-supplier' },
    },
    'material-suppliers.search': {
      title: 'Search',
      page: () => import('./screens/search-all-suppliers.view'),
    },
  }),

  mount(BRANCH, {
    'material-suppliers': {
      page: () => import('./screens/suppliers.view'),
      sidebar: { title: 'Material Suppliers', icon: 'material-supplier' },
    },
    'material-suppliers.search': { title: 'Search', page: () => import('./screens/search-suppliers.view') },
    'material-suppliers.new': { title: 'New', page: () => import('./screens/new-supplier.view') },
    'material-suppliers.plans': { redirect: `${BRANCH}.material-suppliers` },
  }),

  mount(MATERIAL_SUPPLIER, {
    profile: { title: 'Profile', page: () => import('./screens/supplier-profile.view') },
    edit: { title: 'Edit', page: () => import('./screens/edit-supplier.view') },
    'edit.destroy': { title: 'Delete', page: () => import('./screens/delete-supplier.view') },
    'base-materials-requiring-mix-design': {
      title: 'Base Materials Requiring Mix Design',
      page: () => import('./screens/base-materials.view'),
    },
  }),
];
