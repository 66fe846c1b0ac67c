import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show.margin-matrix': {
    title: 'Margin Matrix',
    page: () => import('./screens/margin-matrix.view'),
    sidebar: { group: 'Reports', icon: 'profit-estimates' },
  },
});
