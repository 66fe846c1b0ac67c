import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER, USER } from '@session/navigation/perspectives';

const meeting = {
  layout: () => import('./screens/meeting.route'),
  page: () => import('./screens/meeting.view'),
};

export const routes = [
  mount([BRANCH, CUSTOMER, TRUCKER], {
    meetings: { title: 'Meetings', page: () => import('./screens/meetings.view') },
    'meetings.new': { title: 'New', page: () => import('./screens/new-meeting.view') },
    'meetings.show': meeting,
    'meetings.show.edit': { title: 'Edit', page: () => import('./screens/edit-meeting.view') },
  }),
  mount(BRANCH, { meetings: { sidebar: { icon: 'meeting' } } }),
  // Attendees may come from outside the branch.
  mount(BRANCH, { 'meetings.show': { admits: 'everybody' } }),
  mount([CUSTOMER, TRUCKER], { meetings: { sidebar: { icon: 'meeting' } } }),
  mount(CUSTOMER, {
    'job-production-plans.show.safety-meeting': {
      title: 'Safety Meeting',
      page: () => import('./screens/new-safety-meeting.view'),
    },
    'job-production-plans.show.safety-meeting.show': meeting,
  }),
  mount(USER, { meetings: { title: 'Meetings', page: () => import('./screens/user-meetings.view') } }),
];
