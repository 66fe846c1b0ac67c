import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-overview': {
    title: 'Job Overview',
    page: () => import('./screens/job-overview.view'),
    sidebar: { icon: 'newspaper' },
  },
});
