import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = mount([CUSTOMER, TRUCKER], {
  'cost-codes': {
    title: 'Cost Codes',
    page: () => import('./screens/cost-codes.view'),
    sidebar: { beside: 'Settings', icon: 'cost-code' },
  },
  'cost-codes.new': { title: 'New', page: () => import('./screens/new-cost-code.view') },
  'cost-codes.show': () => import('./screens/cost-code.view'),
  'cost-codes.show.edit': { title: 'Edit', page: () => import('./screens/edit-cost-code.view') },
});
