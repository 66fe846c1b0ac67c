import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';

const layout = () => import('./screens/incident.route');
const page = () => import('./screens/incident.view');
const edit = { title: 'Edit', page: () => import('./screens/edit-incident.view') };
const retired = () => import('./screens/production-incidents.route');

export const routes = [
  mount(
    [
      `${BRANCH}.management`,
      `${CUSTOMER}.management`,
      `${CUSTOMER}.job-production-plans.show`,
      `${MATERIAL_SUPPLIER}.material-sites.show`,
      `${TRUCKER}.shifts.show`,
    ],
    {
      'incidents.new': { title: 'New', page: () => import('./screens/new-incident.view') },
      'incidents.show': { layout, page },
      'incidents.show.edit': edit,
    },
  ),
  // Truckers have no list of their incidents, so the addresses above these pages lead elsewhere.
  mount(TRUCKER, {
    management: { redirect: TRUCKER },
    'management.incidents': { redirect: TRUCKER },
    'management.incidents.show': { layout, page },
    'management.incidents.show.edit': edit,
  }),
  mount(MATERIAL_SUPPLIER, {
    incidents: { redirect: `${MATERIAL_SUPPLIER}.management.incidents` },
    'incidents.show': { layout, page },
    'incidents.show.edit': edit,
  }),
  mount('browse', {
    'incidents.show': { layout, page: () => import('./screens/incident-link.view') },
    'incidents.show.edit': edit,
  }),
  mount(`${CUSTOMER}.job-production-plans.show`, {
    'production-incidents': retired,
    'production-incidents.new': retired,
    'production-incidents.show': retired,
  }),
  mount(`${TRUCKER}.shifts.show`, { 'production-incidents': retired, 'production-incidents.show': retired }),
];
