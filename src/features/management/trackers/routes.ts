import { mount } from '@core/router/tree/mount';

export const routes = mount('browse.admin', {
  'action-item-tracker': {
    title: 'Action Item Tracker',
    page: () => import('./screens/tracker.view'),
    sidebar: { group: 'Administration', icon: 'action-item' },
  },
});
