import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'crew-calendar': {
    title: 'Crew Calendar',
    layout: () => import('./screens/crew-calendar.route'),
    page: () => import('./screens/assign.view'),
    sidebar: { icon: 'crew', altTitles: ['Assign'], rights: ['isManagerOfCustomer'] },
  },
  'crew-calendar.request-monitoring': {
    title: 'Monitor',
    page: () => import('./screens/request-monitoring.view'),
  },
});
