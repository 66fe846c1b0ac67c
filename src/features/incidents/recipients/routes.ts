import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

const subscriptions = { title: 'Incident Subscriptions', page: () => import('./screens/subscriptions.view') };
const sidebar = { beside: 'Incidents', icon: 'bell' } as const;

export const routes = [
  mount(BRANCH, {
    'management.incidents.subscriptions': {
      ...subscriptions,
      sidebar,
    },
  }),
  mount(CUSTOMER, {
    'management.incidents.subscriptions': { ...subscriptions, sidebar },
    'management.incidents.default-assignees': {
      title: 'Incident Default Assignees',
      page: () => import('./screens/default-assignees.view'),
      sidebar: { beside: 'Incidents', icon: 'user' },
    },
  }),
  mount(MATERIAL_SUPPLIER, {
    'management.incidents': { redirect: `${MATERIAL_SUPPLIER}.management.incidents.subscriptions` },
    'management.incidents.subscriptions': subscriptions,
  }),
];
