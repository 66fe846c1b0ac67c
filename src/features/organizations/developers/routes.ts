import { mount } from '@core/router/tree/mount';
import { BRANCH, DEVELOPER } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

const referenceTypes = () => import('./references/reference-types');

export const routes = [
  mount(BRANCH, {
    developers: {
      page: () => import('./screens/developers.view'),
      sidebar: { title: 'Developers', group: 'Directory', icon: 'developer', rights: ['isMemberOfBranch'] },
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

    ...referenceRoutes('reference-types', referenceTypes, {
      title: 'Reference Types',
      sidebar: { group: 'Reference', icon: 'tag' },
      screens: ['new'],
    }),
    // A reference type has nothing to show but what its form holds.
    'reference-types.show': {
      layout: () => referenceTypes().then(({ screens }) => screens.record),
      page: () => referenceTypes().then(({ screens }) => screens.edit),
    },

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
