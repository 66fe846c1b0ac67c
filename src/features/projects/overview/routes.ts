import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const info = () => import('./screens/project-info.view');
const pieces = () => import('./screens/piece-pages');

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show.index': { page: info, sidebar: { title: 'Overview', icon: 'columns', order: 0 } },
  'projects.show.info': { title: 'Info', page: info },
  'projects.show.activity': {
    title: 'Activity',
    page: () => import('./screens/activity.view'),
    sidebar: { icon: 'comment', order: 1 },
  },
  'projects.show.subscribers': {
    title: 'Subscribers',
    page: () => pieces().then(({ SubscribersView }) => SubscribersView),
    sidebar: { group: 'Management', icon: 'users' },
  },
  'projects.show.action-items': {
    title: 'Action Items',
    page: () => pieces().then(({ ActionItemsView }) => ActionItemsView),
    sidebar: { group: 'Management', icon: 'action-item' },
  },
  'projects.show.resources': {
    title: 'Resources',
    page: () => pieces().then(({ ResourcesView }) => ResourcesView),
    sidebar: { group: 'Management', icon: 'material-type' },
  },
  'projects.show.material-summary': {
    title: 'Material Summary',
    page: () => pieces().then(({ MaterialSummaryView }) => MaterialSummaryView),
    sidebar: { group: 'Reports', icon: 'material-transaction' },
  },
});
