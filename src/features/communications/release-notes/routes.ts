import { mount } from '@core/router/tree/mount';
import { ADMIN } from '@session/navigation/perspectives';

export const routes = [
  mount(ADMIN, {
    'release-notes': {
      title: 'Release Notes',
      page: () => import('./screens/release-notes.view'),
      sidebar: { group: 'Management', icon: 'release-note' },
    },
    'release-notes.new': { title: 'New', page: () => import('./screens/new-release-note.view') },
    'release-notes.scoreboard': { title: 'Scoreboard', page: () => import('./screens/scoreboard.view') },
    'release-notes.show': {
      layout: () => import('./screens/release-note.route'),
      page: () => import('./screens/release-note.view'),
    },
    'release-notes.show.edit': { title: 'Edit', page: () => import('./screens/edit-release-note.view') },
    'release-notes.show.edit.destroy': {
      title: 'Delete',
      page: () => import('./screens/delete-release-note.view'),
    },
  }),

  mount('browse', {
    'release-notes': {
      title: 'Release Notes',
      page: () => import('./screens/published-release-notes.view'),
      sidebar: { group: 'Other', icon: 'release-note' },
    },
    'release-notes.show': () => import('./screens/published-release-note.view'),
  }),
];
