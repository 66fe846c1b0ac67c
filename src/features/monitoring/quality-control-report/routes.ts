import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'quality-control-requirements': {
    title: 'Quality Control Requirements',
    page: () => import('./screens/quality-control-requirements.view'),
    sidebar: { beside: 'Plans', icon: 'flask', rights: ['isMemberOfBranch'] },
  },
});
