import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show.revenue-item-planning': {
    title: 'Revenue Item Planning',
    page: () => import('./screens/revenue-item-planning.view'),
    sidebar: { group: 'Planning', icon: 'calendar', order: 3 },
  },
});
