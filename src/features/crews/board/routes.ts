import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const board = { title: 'Crew Board', page: () => import('./screens/board.view') };
const sidebar = { icon: 'table', altTitles: ['The Board', 'Dispatch Board'] } as const;

export const routes = [
  mount(CUSTOMER, {
    board: { ...board, sidebar: { ...sidebar, rights: ['isManagerOfCustomer'] } },
    'the-board': { redirect: '~board' },
  }),
  mount(BRANCH, { board: { ...board, sidebar } }),
];
