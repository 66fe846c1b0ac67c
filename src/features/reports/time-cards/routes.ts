import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const timeCards = (sidebar?: SidebarEntry): Attachment => ({
  title: 'Time Card Overview',
  page: () => import('./screens/time-card-overview.view'),
  sidebar: { reportHeading: 'Time', icon: 'time-card', ...sidebar },
});

export const routes = [
  mount('monitor.admin', {
    'time-cards': {
      title: 'Time Cards',
      page: () => import('./screens/branch-time-cards.view'),
      sidebar: { reportHeading: 'Time', icon: 'time-card' },
    },
  }),
  mount(BRANCH, { 'monitor.time-cards': timeCards({ rights: ['isMemberOfBranch'] }) }),
  mount([CUSTOMER, TRUCKER], { 'monitor.time-cards': timeCards() }),
];
