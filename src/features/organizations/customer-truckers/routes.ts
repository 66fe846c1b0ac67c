import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  truckers: {
    title: 'Truckers',
    page: () => import('./screens/customer-truckers.view'),
    sidebar: { icon: 'trucker' },
  },
  'truckers.show': {
    layout: () => import('./screens/customer-trucker.route'),
    redirect: '~truckers.show.edit',
  },
  'truckers.show.edit': { title: 'Edit', page: () => import('./screens/edit-customer-trucker.view') },
});
