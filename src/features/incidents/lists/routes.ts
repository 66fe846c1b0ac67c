import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER, TRUCKER, USER } from '@session/navigation/perspectives';

const list = { title: 'Incidents', page: () => import('./screens/incidents.view') };
const report = { title: 'Incidents Report', page: () => import('./screens/incidents-report.view') };
const REPORT_ENTRY = { reportHeading: 'Safety', icon: 'incident' } as const;

export const routes = [
  mount(BRANCH, {
    'management.incidents': { ...list, sidebar: { icon: 'incident' } },
    'monitor.incidents-report': { ...report, sidebar: REPORT_ENTRY },
    'monitor.incidents-summary': {
      title: 'Incidents Summary',
      page: () => import('./screens/incidents-summary.view'),
      sidebar: REPORT_ENTRY,
    },
  }),
  mount(CUSTOMER, {
    'management.incidents': { ...list, sidebar: { icon: 'incident' } },
    'monitor.incidents-report': { ...report, sidebar: REPORT_ENTRY },
    'production-incidents.search': { redirect: `${CUSTOMER}.management.incidents` },
    incidents: { redirect: `${CUSTOMER}.monitor.incidents-report` },
  }),
  mount(TRUCKER, {
    'monitor.trucker-management.driver-incident-report': {
      title: 'Driver Incident Report',
      page: () => import('./screens/driver-incidents.view'),
      sidebar: { ...REPORT_ENTRY, rights: ['isManagerOfTrucker'] },
    },
    'driver-incident-report': {
      title: 'Driver Incident Report',
      page: () => import('./screens/relocated-driver-incidents.route'),
    },
  }),
  mount(MATERIAL_SUPPLIER, { 'material-sites.show.incidents': list }),
  mount(USER, { incidents: { title: 'Incidents', page: () => import('./screens/user-incidents.view') } }),
  mount('browse', {
    incidents: { redirect: 'browse.incidents-feed' },
  }),
];
