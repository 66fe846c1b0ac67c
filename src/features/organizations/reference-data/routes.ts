import { mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';
import { SHARED_LISTS } from './shared-lists';

const BRANCH_ENTRY = { group: 'Reference', beside: 'Settings', rights: ['isMemberOfBranch'] } as const;

export const routes = [
  ...SHARED_LISTS.flatMap(({ name, load, title, icon, readerScreens = [], adminScreens = [] }) => [
    mount('about', referenceRoutes(name, load, { title, screens: readerScreens })),
    mount(
      ADMIN,
      referenceRoutes(name, load, {
        title,
        sidebar: { group: 'Reference', icon },
        screens: [...readerScreens, ...adminScreens],
      }),
    ),
  ]),

  mount(ADMIN, {
    ...referenceRoutes('application-settings', () => import('./lists/application-settings'), {
      title: 'Application Settings',
      sidebar: { group: 'Administration', icon: 'settings' },
    }),
    ...referenceRoutes(
      'time-sheet-line-item-classifications',
      () => import('./lists/line-item-classifications'),
      {
        title: 'Time Sheet Line Item Classifications',
        sidebar: { group: 'Reference', icon: 'time-sheet' },
      },
    ),
  }),

  mount(BRANCH, {
    ...referenceRoutes('business-units', () => import('./lists/business-units'), {
      title: 'Business Units',
      sidebar: { ...BRANCH_ENTRY, group: 'Administration', icon: 'business-unit' },
      screens: ['new', 'show-as-form'],
    }),
    ...referenceRoutes('contractors', () => import('./lists/contractors'), {
      title: 'Contractors',
      sidebar: { beside: 'Customers', icon: 'contractor' },
      screens: ['new', 'show', 'edit'],
    }),
    ...referenceRoutes('laborer-crafts', () => import('./lists/crafts'), {
      title: 'Laborer Craft',
      sidebar: { ...BRANCH_ENTRY, title: 'Laborer Crafts', icon: 'hard-hat' },
      screens: ['new', 'show'],
    }),
    ...referenceRoutes('credential-classifications', () => import('./lists/credential-classifications'), {
      title: 'Credential Classifications',
      sidebar: { ...BRANCH_ENTRY, icon: 'id-card' },
    }),
    ...referenceRoutes(
      'quality-control-classifications',
      () => import('./lists/quality-control-classifications'),
      {
        title: 'Quality Control Classifications',
        sidebar: { ...BRANCH_ENTRY, icon: 'flask' },
        screens: ['show'],
      },
    ),
  }),

  // Everybody who works with the branch may read these lists.
  mount(BRANCH, {
    'business-units': { admits: 'everybody' },
    'contractors.show': { admits: 'everybody' },
    'credential-classifications': { admits: 'everybody' },
    'quality-control-classifications': { admits: 'everybody' },
  }),
];
