import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER], {
  'job-production-plans.slide-show': {
    title: 'Slide Show',
    page: () => import('./screens/slide-show.view'),
    sidebar: { beside: 'Plans', icon: 'monitor' },
  },
});
