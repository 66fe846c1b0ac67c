import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const ENTRY = { title: 'Open Door', icon: 'inbox' } as const;

export const routes = [
  mount([BRANCH, CUSTOMER, TRUCKER], {
    'open-door-issues': { title: 'Open Door Issues', page: () => import('./screens/issues.view') },
    'open-door-issues.new': { title: 'New', page: () => import('./screens/new-issue.view') },
    'open-door-issues.show': { title: 'Issue', page: () => import('./screens/issue.view') },
  }),
  mount(BRANCH, {
    'open-door-issues': { sidebar: { ...ENTRY, beside: 'Meetings' } },
  }),
  // The person who reported an issue may come from outside the branch. They open it by a link.
  mount(BRANCH, { 'open-door-issues.show': { admits: 'everybody' } }),
  mount(CUSTOMER, { 'open-door-issues': { sidebar: { ...ENTRY, beside: 'Meetings' } } }),
  mount(TRUCKER, { 'open-door-issues': { sidebar: ENTRY } }),
  mount('browse', {
    'open-door-issues': { redirect: 'browse' },
    'open-door-issues.show': { title: 'Open Door Issue', page: () => import('./screens/issue-link.view') },
  }),
];
