import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    'monitor.material-transaction-monitoring': {
      title: 'Ticket Monitoring',
      page: () => import('./screens/ticket-monitoring.view'),
      sidebar: { reportHeading: 'Production', icon: 'material-transaction' },
    },
  }),
  mount(CUSTOMER, {
    'proof-of-delivery': {
      title: 'Proof Of Delivery',
      page: () => import('./screens/proof-of-delivery.view'),
      sidebar: { beside: 'Tickets', icon: 'check-circle' },
    },
  }),
];
