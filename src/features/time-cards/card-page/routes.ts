import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = [
  mount([CUSTOMER, TRUCKER], {
    'shifts.show.time-cards': { title: 'Time Cards', redirect: '~shifts.show' },
    'shifts.show.time-cards.show': {
      layout: () => import('./screens/time-card.route'),
      page: () => import('./screens/time-card.view'),
    },
    'shifts.show.time-cards.show.edit': {
      title: 'Edit',
      page: () => import('./screens/edit-time-card.view'),
    },
    'shifts.show.time-cards.show.file-attachments': { redirect: '~time-cards.show' },
    'shifts.show.time-cards.show.file-attachments.show': () => import('./screens/card-attachment.view'),
    'shifts.show.time-cards.show.time-changes': { redirect: '~time-cards.show' },
    'shifts.show.time-cards.show.time-changes.new': () => import('./screens/new-time-change.view'),
  }),
  mount(TRUCKER, { 'shifts.show.time-cards.new': () => import('./screens/new-time-card.view') }),
];
