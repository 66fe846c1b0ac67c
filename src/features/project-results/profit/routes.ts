import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show.profit-estimates': {
    title: 'Profit Estimates',
    page: () => import('./screens/profit-estimates.view'),
    sidebar: { group: 'Reports', icon: 'profit-estimates' },
  },
});
