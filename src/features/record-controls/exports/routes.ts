import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'material-transactions.formatted-exports': {
    title: 'Ticket Exports',
    page: () => import('./screens/ticket-exports.view'),
    sidebar: {
      beside: 'Tickets Without a Shift',
      icon: 'file-download',
      altTitles: ['Material Transaction Formatted Exports'],
    },
  },
});
