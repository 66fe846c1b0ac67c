import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const INDEX: Attachment = { title: 'Monitor', page: () => import('./screens/monitor.view') };

export const routes = [
  mount('', {
    monitor: {
      ...INDEX,
      sidebar: { scope: 'admin', group: 'Reports', icon: 'monitor', rights: ['isAdmin'] },
    },
    'monitor.admin': { redirect: 'monitor' },
  }),

  mount(BRANCH, { monitor: { ...INDEX, sidebar: { icon: 'monitor' } } }),
  mount([CUSTOMER, TRUCKER], {
    monitor: { ...INDEX, sidebar: { icon: 'monitor' } },
    'monitor.trucker-management': { title: 'Trucker Management', redirect: '~monitor' },
  }),
  mount(CUSTOMER, { 'monitor.volume': { title: 'Volume', redirect: '~monitor' } }),
];
