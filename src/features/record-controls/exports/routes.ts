import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'material-transactions.formatted-exports': {
    title: 'Material Transaction Formatted Exports',
    page: () => import('./screens/ticket-exports.view'),
    sidebar: {
      title: 'Ticket Exports',
      beside: 'Tickets',
      icon: 'file-download',
    },
  },
});
