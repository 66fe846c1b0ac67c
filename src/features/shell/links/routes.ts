import { mount } from '@core/router/tree/mount';

export const routes = mount('', {
  index: { redirect: 'now' },
  authenticated: { redirect: 'now' },
  to: () => import('./screens/short-link.view'),
  'jump-to': () => import('./screens/jump-to.view'),
  'browse.jump-to': () => import('./screens/jump-to-record.view'),
  'not-found': { title: 'Page Not Found', page: () => import('./screens/not-found.view') },
});
