import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'monitor.plans.material-summary': {
    title: 'Tons per Contractor',
    page: () => import('./screens/contractor-tons.view'),
    sidebar: { reportHeading: 'Production', icon: 'ton' },
  },
});
