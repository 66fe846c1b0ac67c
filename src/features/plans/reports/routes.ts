import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'cancellations-report': {
    title: 'Cancellations',
    page: () => import('./screens/cancellations-report.view'),
    sidebar: { reportHeading: 'Production', icon: 'ban' },
  },

  // Old addresses of incidents, which lead to the present pages.
  'production-incidents': () => import('./screens/old-production-incidents.route'),
  'production-incidents.show': () => import('./screens/old-production-incident.route'),
});
