import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = mount([CUSTOMER, TRUCKER], {
  'material-transactions': {
    title: 'Tickets',
    page: () => import('./screens/review.view'),
    sidebar: { altTitles: ['Material Transactions'], icon: 'material-transaction' },
  },
});
