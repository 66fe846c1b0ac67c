import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const title = 'Crew Board';
const sidebar = { icon: 'table', altTitles: ['The Board', 'Dispatch Board'] } as const;

export const routes = [
  mount(CUSTOMER, {
    board: {
      title,
      page: () => import('./screens/board.view').then(({ CustomerCrewBoardView }) => CustomerCrewBoardView),
      sidebar: { ...sidebar, rights: ['isManagerOfCustomer'] },
    },
    'the-board': { redirect: '~board' },
  }),
  mount(BRANCH, {
    board: {
      title,
      page: () => import('./screens/board.view').then(({ BranchCrewBoardView }) => BranchCrewBoardView),
      sidebar: { ...sidebar, rights: ['isMemberOfBranch'] },
    },
  }),
];
