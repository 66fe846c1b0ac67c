import { mount } from '@core/router/tree/mount';

export const routes = mount('browse', {
  'native-app-releases': {
    title: 'Native App Releases',
    page: () => import('./screens/native-app-releases.view'),
    sidebar: { scope: 'admin', group: 'Administration', icon: 'mobile' },
  },
});
