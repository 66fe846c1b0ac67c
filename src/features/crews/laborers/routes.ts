import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  laborers: {
    title: 'Laborers',
    layout: () => import('./screens/laborer-sidebar.view'),
    page: () => import('./screens/laborers.view'),
    sidebar: { icon: 'laborer' },
  },
  'laborers.new': {
    title: 'New',
    page: () => import('./screens/new-laborer.view'),
    admits: ['isManagerOfCustomer'],
  },
  'laborers.show': {
    layout: () => import('./screens/laborer.route'),
    page: () => import('./screens/laborer.view'),
  },
  'laborers.show.edit': {
    title: 'Edit',
    page: () => import('./screens/edit-laborer.view'),
    admits: ['isManagerOfCustomer'],
  },
});
