import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const TIME_CHANGES: Attachment = {
  title: 'Time Card Time Changes',
  page: () => import('./screens/time-changes.view'),
};

export const routes = [
  mount(BRANCH, {
    'time-card-approvals': {
      title: 'Time Card Approvals',
      page: () => import('./screens/approvals.view'),
      sidebar: { beside: 'Time Card Management', icon: 'clipboard-check' },
    },
    'time-card-time-changes': { ...TIME_CHANGES, sidebar: { beside: 'Time Card Management', icon: 'clock' } },
  }),
  mount('monitor.admin', {
    'time-card-time-changes': {
      ...TIME_CHANGES,
      sidebar: { scope: 'admin', reportHeading: 'Time', icon: 'clock', rights: ['isAdmin'] },
    },
  }),
  mount('browse.users.show', {
    'time-card-summary': { title: 'Time Card Summary', page: () => import('./screens/card-summary.view') },
    'time-sheets-summary': { redirect: '~time-card-summary' },
  }),
];
