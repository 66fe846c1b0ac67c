import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show.estimate-variance': {
    title: 'Estimate Variance',
    page: () => import('./screens/estimate-variance.view'),
    sidebar: { group: 'Reports', icon: 'project-estimates' },
  },
});
