import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

const subscriptions = { title: 'Subscriptions', page: () => import('./screens/subscriptions.view') };
const sidebar = { title: 'Incident Subscriptions', beside: 'Incidents', icon: 'bell' } as const;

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
      title: 'Default Assignees',
      page: () => import('./screens/default-assignees.view'),
      sidebar: { title: 'Incident Default Assignees', beside: 'Incidents', icon: 'user' },
    },
  }),
  mount(MATERIAL_SUPPLIER, {
    'management.incidents': { redirect: `${MATERIAL_SUPPLIER}.management.incidents.subscriptions` },
    'management.incidents.subscriptions': subscriptions,
  }),
];
