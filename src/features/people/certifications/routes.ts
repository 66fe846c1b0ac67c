import { mount } from '@core/router/tree/mount';
import { BRANCH, TRUCKER } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

export const routes = [
  mount(TRUCKER, {
    certifications: {
      title: 'Certifications',
      page: () => import('./screens/certifications.view'),
      sidebar: {
        icon: 'certification',
        isMain: true,
        rights: ['isManagerOfTrucker'],
      },
    },
    'certifications.new': { title: 'New', page: () => import('./screens/new-certification.view') },
    'certifications.show': {
      layout: () => import('./screens/certification.route'),
      page: () => import('./screens/certification.view'),
    },
    'certifications.show.edit': {
      title: 'Edit',
      layout: () => import('./screens/edit-certification.route'),
      page: () => import('./screens/edit-certification.view'),
    },
    'certifications.show.edit.destroy': {
      title: 'Delete',
      page: () => import('./screens/delete-certification.view'),
    },
    'certifications.show.file-attachments': { redirect: '~certifications.show' },
    'certifications.show.file-attachments.show': () => import('./screens/certification-attachment.view'),
  }),

  mount(BRANCH, {
    'monitor.trucker-certifications-report': {
      title: 'Trucker Certifications',
      page: () => import('./screens/certifications-report.view'),
      sidebar: { reportHeading: 'Trucking', icon: 'certification' },
    },
    ...referenceRoutes('certification-types', () => import('./certification-types'), {
      title: 'Certification Types',
      sidebar: {
        group: 'Reference',
        beside: 'Truckers',
        icon: 'certification',
        rights: ['isMemberOfBranch'],
      },
      screens: ['search', 'new', 'show', 'edit'],
    }),
  }),

  // Everybody may open a type, because the requirements of developers and projects link to it.
  mount(BRANCH, { 'certification-types': { admits: 'everybody' } }),
];
