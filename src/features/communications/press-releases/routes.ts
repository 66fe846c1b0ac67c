import { mount } from '@core/router/tree/mount';
import { ADMIN } from '@session/navigation/perspectives';

export const routes = mount(ADMIN, {
  'press-releases': {
    title: 'Press Releases',
    page: () => import('./screens/press-releases.view'),
    sidebar: { group: 'Management', icon: 'press-releases' },
  },
  'press-releases.new': { title: 'New', page: () => import('./screens/new-press-release.view') },
  'press-releases.show': {
    layout: () => import('./screens/press-release.route'),
    page: () => import('./screens/press-release.view'),
  },
  'press-releases.show.edit': { title: 'Edit', page: () => import('./screens/edit-press-release.view') },
});
