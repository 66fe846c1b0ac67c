import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const LIST: Attachment = {
  title: 'Time Card Requisitions',
  page: () => import('./screens/requisitions.view'),
};

export const routes = [
  mount(BRANCH, {
    'shift-time-card-requisitions': {
      ...LIST,
      sidebar: { beside: 'Time Cards', icon: 'auto-time-card' },
    },
  }),
  mount('monitor.admin', {
    'shift-time-card-requisitions': {
      ...LIST,
      sidebar: { scope: 'admin', reportHeading: 'Time', icon: 'auto-time-card', rights: ['isAdmin'] },
    },
  }),
];
