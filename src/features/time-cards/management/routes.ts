import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER], {
  'time-card-management': {
    title: 'Time Card Management',
    page: () => import('./screens/management.view'),
    sidebar: { icon: 'time-card' },
  },
});
