import { mount } from '@core/router/tree/mount';
import { BRANCH, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    'material-sites': {
      title: 'Material Sites',
      page: () => import('./screens/branch-sites.view'),
      sidebar: { beside: 'Material Suppliers', icon: 'material-site' },
    },
  }),

  // The menu of a site also links to its supplier's page.
  mount(`${BRANCH}.material-suppliers`, {
    show: {
      sidebar: { scope: 'materialSite', title: 'Material Supplier', icon: 'material-supplier', order: 2 },
    },
  }),
  mount(MATERIAL_SUPPLIER, {
    'material-transactions': {
      sidebar: {
        scope: 'materialSite',
        altTitles: ['Material Transactions'],
        icon: 'material-transaction',
        order: 9,
        query: ({ material_site_id }) => ({ 'material-site': material_site_id }),
      },
    },
  }),

  mount(MATERIAL_SUPPLIER, {
    'material-sites': { title: 'Material Sites', page: () => import('./screens/supplier-sites.view') },
    'material-sites.show': {
      layout: () => import('./material-site.route'),
      page: () => import('./screens/site.view'),
    },
    'material-sites.new': { title: 'New', page: () => import('./screens/new-site.view') },
    'material-sites.show.edit': { title: 'Edit', page: () => import('./screens/edit-site.view') },
    'material-sites.show.edit.destroy': { title: 'Delete', page: () => import('./screens/delete-site.view') },
    'material-sites.show.material-types': {
      title: 'Material Types',
      page: () => import('./screens/site-material-types.view'),
      sidebar: { icon: 'material-type', order: 8 },
    },
    'material-sites.show.material-types.edit': {
      title: 'Edit',
      page: () => import('./screens/edit-site-types.view'),
    },
    'material-sites.show.subscribers': {
      title: 'Subscribers',
      page: () => import('./screens/subscribers.view'),
      sidebar: { icon: 'users', order: 4 },
    },
    'material-sites.show.portable-sites': {
      title: 'Portable Sites',
      page: () => import('./screens/portable-sites.view'),
      sidebar: { icon: 'map-marker', order: 7 },
    },
  }),
];
