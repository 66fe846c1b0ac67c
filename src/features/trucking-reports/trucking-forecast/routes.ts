import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const forecast = {
  title: 'Trucking Forecast',
  page: () => import('./screens/trucking-forecast.view'),
};
const sidebar = { reportHeading: 'Trucking', icon: 'calendar' } as const;

export const routes = [
  mount(BRANCH, {
    'monitor.trucking-forecast': { ...forecast, sidebar },
    outlook: {
      title: 'Outlook',
      page: () => import('./screens/outlook.view'),
      sidebar: { beside: 'Plans', icon: 'calendar-days' },
    },
  }),
  mount(CUSTOMER, { 'monitor.trucking-forecast': { ...forecast, sidebar } }),
];
