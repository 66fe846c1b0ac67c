import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'business-units': {
    title: 'Business Units',
    page: () => import('./screens/business-units.view'),
    sidebar: { group: 'Administration', icon: 'business-unit', rights: ['isMemberOfBranch'] },
  },
  'business-units.new': { title: 'New', page: () => import('./screens/new-business-unit.view') },
  'business-units.show': { title: 'Edit', page: () => import('./screens/business-unit.view') },
});
