import { type Attachment, mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const ENTRY: Attachment['sidebar'] = { title: 'Newsletters', icon: 'newsletter' };

export const routes = [
  mount([ADMIN, BRANCH, CUSTOMER, TRUCKER], {
    newsletters: { title: 'Newsletters', page: () => import('./screens/newsletters.view') },
    'newsletters.new': { title: 'New', page: () => import('./screens/new-newsletter.view') },
    'newsletters.show': {
      layout: () => import('./screens/newsletter.route'),
      redirect: '~newsletters.show.edit',
    },
    'newsletters.show.edit': { title: 'Edit', page: () => import('./screens/edit-newsletter.view') },
  }),
  mount(ADMIN, { newsletters: { sidebar: { ...ENTRY, group: 'Management' } } }),
  mount(BRANCH, { newsletters: { sidebar: ENTRY } }),
  mount(CUSTOMER, { newsletters: { sidebar: { ...ENTRY, beside: 'Meetings' } } }),
  mount(TRUCKER, { newsletters: { sidebar: ENTRY } }),

  mount('browse', {
    newsletters: {
      title: 'Newsletters',
      page: () => import('./screens/published-newsletters.view'),
      sidebar: { ...ENTRY, group: 'Other' },
    },
    'newsletters.show': () => import('./screens/published-newsletter.view'),
  }),
];
