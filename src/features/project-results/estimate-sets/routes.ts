import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show.estimate-sets': {
    title: 'Estimate Sets',
    page: () => import('./screens/estimate-sets.view'),
    sidebar: { group: 'Planning', icon: 'project-estimates', order: 5 },
  },
});
