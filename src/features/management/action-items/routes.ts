import { mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH, CUSTOMER, MATERIAL_SUPPLIER, USER } from '@session/navigation/perspectives';

const list = () => import('./screens/action-items.view');
const overview = () => import('./screens/management.view');

export const routes = [
  mount([BRANCH, CUSTOMER, MATERIAL_SUPPLIER], {
    management: { title: 'Management', page: overview },
    'management.action-items': { title: 'Action Items', page: list },
    'management.action-items.new': { title: 'New', page: () => import('./screens/new-action-item.view') },
    'management.action-items.show': {
      layout: () => import('./screens/action-item.route'),
      page: () => import('./screens/action-item.view'),
    },
    'management.action-items.show.edit': {
      title: 'Edit',
      page: () => import('./screens/edit-action-item.view'),
    },
  }),

  mount(BRANCH, {
    'management.action-items': { sidebar: { icon: 'action-item' } },
    // The person responsible for an item may come from outside the branch. They open it from their own list.
    'management.action-items.show': { admits: 'everybody' },
    'management.action-items.show.edit.edit': { redirect: '~action-items.show.edit' },
    'projects.action-items': {
      title: 'Action Items',
      page: list,
      sidebar: {
        title: 'Project Action Items',
        beside: 'Action Items',
        icon: 'project',
      },
    },
  }),
  mount(CUSTOMER, { 'management.action-items': { sidebar: { icon: 'action-item' } } }),
  mount(MATERIAL_SUPPLIER, { 'material-sites.show.action-items': list }),
  mount(ADMIN, {
    'action-items': {
      title: 'Action Items',
      page: list,
      sidebar: { group: 'Administration', icon: 'action-item' },
    },
  }),
  mount(USER, {
    'action-items': { title: 'Action Items', page: () => import('./screens/user-action-items.view') },
  }),
];
