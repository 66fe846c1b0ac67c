import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, TRUCKER], {
  settings: {
    title: 'Settings',
    page: () => import('./screens/settings.view'),
    sidebar: { group: 'Administration', icon: 'settings' },
  },
});
