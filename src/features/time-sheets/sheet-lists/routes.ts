import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const LISTED = { title: 'Time Sheets', sidebar: { icon: 'time-sheet' } } as const;

export const routes = [
  mount([BRANCH, CUSTOMER], {
    'time-sheets': { ...LISTED, page: () => import('./screens/crew-sheets.view') },
  }),
  mount(TRUCKER, {
    'time-sheets': { ...LISTED, page: () => import('./screens/driver-days.view') },
    'time-sheets.approved': { title: 'Approved Time', page: () => import('./screens/approved-time.view') },
    'driver-day-time-sheets': { redirect: '~time-sheets' },
    'approved-time-sheets': { redirect: '~time-sheets.approved' },
  }),
];
