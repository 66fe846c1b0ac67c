import { mount } from '@core/router/tree/mount';

export const routes = mount('browse.admin', {
  'model-fetcher': {
    title: 'Fetch Records',
    page: () => import('./screens/model-fetcher.view'),
    sidebar: { group: 'Other', icon: 'download' },
  },
});
