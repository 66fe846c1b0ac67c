import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'ticket-reports': {
    title: 'Ticket Reports',
    page: () => import('./screens/ticket-reports.view'),
    sidebar: { beside: 'Tickets Without a Shift', icon: 'file' },
  },
  'ticket-reports.show': {
    layout: () => import('./screens/ticket-report.route'),
    page: () => import('./screens/ticket-report.view'),
  },
});
