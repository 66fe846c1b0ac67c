import { mount } from '@core/router/tree/mount';
import { BRANCH, DEVELOPER } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

export const routes = [
  mount(BRANCH, {
    developers: {
      page: () => import('./screens/developers.view'),
      sidebar: { title: 'Developers', icon: 'developer' },
    },
    'developers.search': { title: 'Search', page: () => import('./screens/search-developers.view') },
    'developers.new': { title: 'New', page: () => import('./screens/new-developer.view') },
  }),

  mount(DEVELOPER, {
    edit: {
      title: 'Settings',
      page: () => import('./screens/edit-developer.view'),
      sidebar: { group: 'Administration', icon: 'settings' },
    },

    ...referenceRoutes('certified-weighers', () => import('./certified-weighers'), {
      title: 'Certified Weighers',
      sidebar: { group: 'Directory', icon: 'balance-scale', isMain: true },
    }),

    ...referenceRoutes('reference-types', () => import('./references/reference-types'), {
      title: 'Reference Types',
      sidebar: { group: 'Reference', icon: 'tag' },
      screens: ['new', 'show-as-form'],
    }),

    ...referenceRoutes(
      'trucker-certification-classifications',
      () => import('./certifications/classifications'),
      {
        title: 'Trucker Certifications',
        sidebar: { group: 'Management', icon: 'certification', isMain: true },
        screens: ['new', 'show'],
      },
    ),
    ...referenceRoutes(
      'trucker-certification-classifications.show.certifications',
      () => import('./certifications/certifications'),
      { title: 'Certifications', screens: ['show'] },
    ),

    'spend-report': {
      title: 'Spend Report',
      page: () => import('./screens/spend-report.view'),
      sidebar: { group: 'Reports', icon: 'report', isMain: true },
    },
  }),
];
