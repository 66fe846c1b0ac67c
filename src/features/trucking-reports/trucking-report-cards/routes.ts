import { type Attachment, mount, type SidebarEntry } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER, USER } from '@session/navigation/perspectives';

const TITLE = 'Trucking Report Cards';
const page = () => import('./screens/trucking-report-cards.view');
const relocated = () => import('./screens/relocated-report-cards.route');

const reportCards = (sidebar?: SidebarEntry): Attachment => ({
  title: TITLE,
  page,
  sidebar: { reportHeading: 'Trucking', icon: 'star', ...sidebar },
});

export const routes = [
  mount('monitor.admin', { 'trucking-report-cards': reportCards() }),
  mount(BRANCH, { 'monitor.trucking-report-cards': reportCards() }),

  mount(CUSTOMER, {
    'monitor.trucker-management.trucking-report-cards': reportCards(),
    'trucking-report-card': { title: TITLE, page: relocated },
  }),
  mount(TRUCKER, {
    'monitor.trucker-management.trucking-report-cards': reportCards({
      shouldRender: ({ isMemberOfBranch, branch }) =>
        isMemberOfBranch || !!branch?.makeTruckerReportCardVisibleToTruckers,
    }),
    'report-card': { title: TITLE, page: relocated },
  }),

  mount(USER, { 'driver-report-card': { title: 'Driver Report Card', page } }),
];
