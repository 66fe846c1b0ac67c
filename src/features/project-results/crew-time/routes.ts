import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const page = () => import('./screens/crew-time-sheets.view');

export const routes = [
  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.crew-time-sheets-report': {
      title: 'Crew Time Sheets',
      page,
      sidebar: { group: 'Reports', icon: 'time-sheet' },
    },
  }),
  mount(BRANCH, {
    'monitor.crew-time-sheets-report': {
      title: 'Crew Time Sheets',
      page,
      sidebar: { reportHeading: 'Time', icon: 'time-sheet' },
    },
  }),
];
