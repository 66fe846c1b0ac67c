import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

const COHORTS = 'rate-agreements.service-type-unit-of-measure-cohorts';

export const routes = mount(CUSTOMER, {
  [COHORTS]: {
    title: 'Units Billed Together',
    page: () => import('./screens/cohorts.view'),
    sidebar: {
      beside: 'Rate Agreements',
      icon: 'layers',
      altTitles: ['Unit Cohorts'],
      rights: ['isMemberOfBranch'],
    },
  },
  [`${COHORTS}.new`]: { title: 'New', page: () => import('./screens/new-cohort.view') },
  [`${COHORTS}.show`]: {
    layout: () => import('./screens/cohort.route'),
    page: () => import('./screens/cohort.view'),
  },
  [`${COHORTS}.show.edit`]: { title: 'Edit', page: () => import('./screens/edit-cohort.view') },
});
