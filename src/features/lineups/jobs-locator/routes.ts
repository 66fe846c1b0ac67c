import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'jobs-locator': {
    title: 'Jobs Locator',
    page: () => import('./screens/jobs-locator.view'),
    sidebar: { beside: 'Plans', icon: 'map' },
  },
});
