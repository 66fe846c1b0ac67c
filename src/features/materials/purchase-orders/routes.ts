import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

const TITLE = 'Material Purchase Orders';

export const routes = [
  mount([BRANCH, CUSTOMER], {
    'material-purchase-orders': {
      title: TITLE,
      page: () => import('./screens/orders.view'),
    },
    'material-purchase-orders.new': { title: 'New', page: () => import('./screens/new-order.view') },
    'material-purchase-orders.show': {
      layout: () => import('./screens/order.route'),
      page: () => import('./screens/order.view'),
    },
    'material-purchase-orders.show.edit': { title: 'Edit', page: () => import('./screens/edit-order.view') },
  }),

  mount(BRANCH, {
    'material-purchase-orders': {
      sidebar: {
        title: TITLE,
        beside: 'Material Suppliers',
        icon: 'purchase-order',
      },
    },
  }),
  mount(CUSTOMER, {
    'material-purchase-orders': { sidebar: { title: TITLE, beside: 'Plans', icon: 'purchase-order' } },
  }),

  mount(MATERIAL_SUPPLIER, {
    'material-purchase-orders': { title: TITLE, page: () => import('./screens/supplier-releases.view') },
  }),
];
