import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const sidebar = { icon: 'calendar-days', altTitles: ['Schedule'] } as const;

export const routes = [
  mount(CUSTOMER, {
    'job-production-plans.schedule': {
      title: 'Planning Board',
      page: () => import('./screens/board.view').then(({ CustomerBoardView }) => CustomerBoardView),
      sidebar,
    },
  }),
  mount(BRANCH, {
    'job-production-plans.schedule': {
      title: 'Planning Board',
      page: () => import('./screens/board.view').then(({ BranchBoardView }) => BranchBoardView),
      sidebar,
    },
  }),
];
