import { mount } from '@core/router/tree/mount';
import { USER } from '@session/navigation/perspectives';

export const routes = [
  mount('browse', {
    users: {
      page: () => import('./screens/users.view'),
      admits: ['isAdmin'],
      sidebar: { scope: 'admin', icon: 'users', isMain: true },
    },
    'users.search': { title: 'Search', page: () => import('./screens/search-users.view') },
    'users.new': { title: 'New', page: () => import('./screens/new-user.view') },
  }),

  mount(USER, {
    info: { title: 'Profile', page: () => import('./screens/profile.view') },
    edit: { title: 'Edit', page: () => import('./screens/edit-user.view') },
    calendar: { title: 'Calendar', page: () => import('./screens/calendar.view') },
    assignments: { title: 'Assignments', page: () => import('./screens/assignments.view') },
    'device-and-location': {
      title: 'Device and Location',
      page: () => import('./screens/device-and-location.view'),
    },
    notifications: { title: 'Notifications', page: () => import('./screens/notifications.view') },
    memberships: { title: 'Memberships', page: () => import('./screens/user-memberships.view') },
    labs: { title: 'Labs', page: () => import('./screens/labs.view') },
  }),
];
