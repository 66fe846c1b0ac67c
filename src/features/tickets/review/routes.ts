import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = mount([CUSTOMER, TRUCKER], {
  'material-transactions': {
    title: 'Material Transactions',
    page: () => import('./screens/review.view'),
    sidebar: { title: 'Tickets', icon: 'material-transaction' },
  },
});
