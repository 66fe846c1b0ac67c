import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const list = { title: 'Driver Incident Requests', page: () => import('./screens/incident-requests.view') };
const sidebar = { beside: 'Incidents', icon: 'incident' } as const;

export const routes = [
  mount(BRANCH, { 'incident-requests': { ...list, sidebar } }),
  mount(CUSTOMER, { 'incident-requests': { ...list, sidebar } }),
  mount([BRANCH, CUSTOMER], { 'incident-requests.show': () => import('./screens/incident-request.view') }),
  mount('browse', {
    'incident-requests': { redirect: 'browse' },
    'incident-requests.show': () => import('./screens/incident-request-link.view'),
  }),
];
