import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'equipment-movement-requirements.plan-requirements': {
    title: 'Plan Needs',
    page: () => import('./screens/needs.view'),
  },
});
