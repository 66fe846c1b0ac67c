import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const LINK_REQUESTS = { title: 'Link Invoiced Requests', page: () => import('./screens/link-requests.view') };

export const routes = [
  mount(BRANCH, {
    'material-transactions': {
      title: 'Tickets Without a Shift',
      page: () => import('./screens/unmatched-tickets.view'),
      sidebar: { altTitles: ['Material Transactions'], icon: 'material-transaction' },
    },
    'link-invoiced-material-transaction-requests': {
      ...LINK_REQUESTS,
      sidebar: { beside: 'Tickets Without a Shift', icon: 'link' },
    },
  }),
  mount('', {
    'monitor.admin.link-invoiced-material-transaction-requests': {
      ...LINK_REQUESTS,
      sidebar: { reportHeading: 'Cost', icon: 'link' },
    },
  }),
];
