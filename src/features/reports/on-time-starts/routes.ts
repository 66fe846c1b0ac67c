import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const page = { title: 'On-Time Starts', page: () => import('./screens/on-time-starts.view') };
const sidebar = { reportHeading: 'Production', icon: 'clock' } as const;

export const routes = [
  mount(BRANCH, {
    'monitor.on-time-starts': { ...page, sidebar },
  }),
  mount(CUSTOMER, { 'monitor.on-time-starts': { ...page, sidebar } }),
];
