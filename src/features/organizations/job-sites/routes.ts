import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-sites': {
    title: 'Job Sites',
    page: () => import('./screens/job-sites.view'),
    sidebar: { icon: 'job-site', isMain: true },
  },
  'job-sites.search': { title: 'Search', page: () => import('./screens/search-job-sites.view') },
  'job-sites.new': { title: 'New', page: () => import('./screens/new-job-site.view') },
  'job-sites.show': {
    layout: () => import('./screens/job-site.route'),
    page: () => import('./screens/job-site.view'),
  },
  'job-sites.show.edit': { title: 'Edit', page: () => import('./screens/edit-job-site.view') },
  'job-sites.show.destroy': { title: 'Delete', page: () => import('./screens/delete-job-site.view') },
});
