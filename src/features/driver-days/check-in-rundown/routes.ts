import { mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const views = () => import('./screens/rundown.view');
const title = 'Check-In Rundown';
const page = () => views().then(({ RundownView }) => RundownView);
const sidebar = { beside: 'Active Shifts', icon: 'clock' } as const;

export const routes = [
  mount(BRANCH, {
    'checkin-rundown': { title, page, sidebar },
    'checkin-rundown.search': () => import('./screens/search-rundown.view'),
  }),
  mount(CUSTOMER, {
    'checkin-rundown': {
      title,
      page,
      fallbackRoute: CUSTOMER,
      sidebar: { ...sidebar, rights: ['isManagerOfCustomer'] },
    },
  }),
  mount(TRUCKER, {
    'checkin-rundown': {
      title,
      page,
      fallbackRoute: TRUCKER,
      sidebar: { ...sidebar, rights: ['isManagerOfTrucker'] },
    },
  }),
  mount(ADMIN, {
    'checkin-rundown': {
      title,
      page: () => views().then(({ AdminRundownView }) => AdminRundownView),
      sidebar: { group: 'Activity', icon: 'clock' },
    },
  }),
];
