import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'ticket-report-types': {
    title: 'Ticket Report Types',
    page: () => import('./screens/report-types.view'),
    sidebar: { beside: 'Settings', icon: 'file' },
  },
  'ticket-report-types.show': {
    layout: () => import('./screens/report-type.route'),
    page: () => import('./screens/report-type.view'),
  },
});
