import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const list = { title: 'Rate Agreements', page: () => import('./screens/agreements.view') };

const RATES = 'rate-agreements.show.rates';
const CONSTRAINTS = 'rate-agreements.show.driver-day-time-card-constraints';

export const routes = [
  mount(CUSTOMER, {
    'rate-agreements': {
      ...list,
      fallbackRoute: CUSTOMER,
      sidebar: { icon: 'rate-agreement', rights: ['isMemberOfBranch'] },
    },
  }),
  mount(TRUCKER, {
    'rate-agreements': {
      ...list,
      sidebar: { icon: 'rate-agreement', rights: ['canSeeRatesAsTruckerManager'] },
    },
  }),
  mount([CUSTOMER, TRUCKER], {
    'rate-agreements.new': { title: 'New', page: () => import('./screens/new-agreement.view') },
    'rate-agreements.show': {
      layout: () => import('./screens/agreement.route'),
      page: () => import('./screens/agreement.view'),
    },
    'rate-agreements.show.clone': { title: 'Clone', page: () => import('./screens/clone-agreement.view') },
    'rate-agreements.show.edit': { title: 'Edit', page: () => import('./screens/edit-agreement.view') },
    'rate-agreements.show.edit.destroy': {
      title: 'Destroy',
      page: () => import('./screens/delete-agreement.view'),
    },

    [RATES]: { title: 'Rates', redirect: '~rate-agreements.show' },
    [`${RATES}.new`]: {
      title: 'New',
      layout: () => import('./rate-screens/editable-rates.route'),
      page: () => import('./rate-screens/new-rate.view'),
    },
    [`${RATES}.show`]: {
      layout: () => import('./rate-screens/rate.route'),
      page: () => import('./rate-screens/rate.view'),
    },
    [`${RATES}.show.edit`]: {
      title: 'Edit',
      layout: () => import('./rate-screens/editable-rates.route'),
      page: () => import('./rate-screens/edit-rate.view'),
    },
    [`${RATES}.show.edit.destroy`]: {
      title: 'Destroy',
      page: () => import('./rate-screens/delete-rate.view'),
    },

    // The agreement's page lists the constraints, so they have no page of their own.
    [CONSTRAINTS]: { redirect: '~rate-agreements.show' },
    [`${CONSTRAINTS}.new`]: {
      title: 'New Constraint',
      page: () => import('./constraint-screens/new-constraint.view'),
    },
    [`${CONSTRAINTS}.show`]: {
      layout: () => import('./constraint-screens/constraint.route'),
      page: () => import('./constraint-screens/constraint.view'),
    },
    [`${CONSTRAINTS}.show.edit`]: {
      title: 'Edit',
      layout: () => import('./constraint-screens/editable-constraint.route'),
      page: () => import('./constraint-screens/edit-constraint.view'),
    },
    [`${CONSTRAINTS}.show.edit.destroy`]: {
      title: 'Destroy',
      page: () => import('./constraint-screens/delete-constraint.view'),
    },
  }),
];
