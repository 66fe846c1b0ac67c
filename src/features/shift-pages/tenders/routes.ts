import { type Attachment, mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const LIST: Attachment = { title: 'Tenders', page: () => import('./screens/tenders.view') };
const SHOW: Attachment = {
  layout: () => import('./screens/tender.route'),
  page: () => import('./screens/tender.view'),
};

export const routes = [
  mount('browse', {
    tenders: { redirect: 'browse' },
    'tenders.show': () => import('./screens/forward-to-tender.view'),
  }),

  mount(CUSTOMER, {
    tenders: { ...LIST, sidebar: { icon: 'tender' } },
    'tenders.search': {
      title: 'Search',
      page: () => import('./screens/search-customer-tenders.view'),
      admits: ['isManagerOfCustomer'],
    },
    'tenders.show': SHOW,
  }),

  mount(TRUCKER, {
    tenders: { ...LIST, sidebar: { icon: 'tender', rights: ['isManagerOfTrucker'] } },
    'tenders.search': { title: 'Search', page: () => import('./screens/search-trucker-tenders.view') },
    'tenders.show': SHOW,
    'tenders.show.edit': { title: 'Edit', page: () => import('./screens/edit-tender.view') },
  }),
];
