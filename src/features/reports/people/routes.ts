/*
 * Mounts one user report below a branch and one language report below the admin monitor. Each
 * screen is imported only when its page function is called.
 */
import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = [
  mount(BRANCH, {
    'monitor.users': {
      title: 'Users by Organization',
      page: () => import('./screens/branch-users.view'),
      sidebar: { reportHeading: 'Safety', icon: 'users' },
    },
  }),
  mount('monitor.admin', {
    languages: {
      title: 'Language Preference Monitor',
      page: () => import('./screens/languages.view'),
      sidebar: { reportHeading: 'Safety', icon: 'comment' },
    },
  }),
];
