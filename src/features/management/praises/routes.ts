import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const ENTRY = { title: 'Praises', icon: 'thumbs-up' } as const;

export const routes = [
  mount([BRANCH, CUSTOMER, TRUCKER], {
    'public-praises': { title: 'Public Praises', page: () => import('./screens/praises.view') },
    'public-praises.new': { title: 'New', page: () => import('./screens/new-praise.view') },
    'public-praises.show': { title: 'Praise', page: () => import('./screens/praise.view') },
  }),
  mount(BRANCH, {
    'public-praises': { sidebar: { ...ENTRY, beside: 'Meetings' } },
  }),
  // The praised person may come from outside the branch. They open the praise by a link.
  mount(BRANCH, { 'public-praises.show': { admits: 'everybody' } }),
  mount(CUSTOMER, { 'public-praises': { sidebar: { ...ENTRY, beside: 'Meetings' } } }),
  mount(TRUCKER, { 'public-praises': { sidebar: ENTRY } }),
  mount('browse', {
    'public-praises': { redirect: 'browse' },
    'public-praises.show': { title: 'Public Praise', page: () => import('./screens/praise-link.view') },
    'admin.reaction-classifications': {
      title: 'Reaction Classifications',
      page: () => import('./screens/reaction-classifications.view'),
      sidebar: { group: 'Administration', icon: 'face-smile' },
    },
  }),
];
