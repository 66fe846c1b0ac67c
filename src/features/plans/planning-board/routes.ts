/*
 * Mounts the same lazily imported board page for customers and for branches, where the sidebar
 * entry also asks for the 'isMemberOfBranch' right.
 */
import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const page = () => import('./screens/board.view');
const sidebar = { group: 'Planning', icon: 'calendar-days', order: 2, altTitles: ['Schedule'] } as const;

export const routes = [
  mount(CUSTOMER, { 'job-production-plans.schedule': { title: 'Planning Board', page, sidebar } }),
  mount(BRANCH, {
    'job-production-plans.schedule': {
      title: 'Planning Board',
      page,
      sidebar: { ...sidebar, rights: ['isMemberOfBranch'] },
    },
  }),
];
