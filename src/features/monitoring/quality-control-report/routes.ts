import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'quality-control-requirements': {
    title: 'Quality Control Requirements',
    page: () => import('./screens/quality-control-requirements.view'),
    // The server returns a plan's measurements only to users who may see the plan, so the page itself is open to all.
    admits: 'everybody',
    sidebar: { beside: 'Plans', icon: 'flask', rights: ['isMemberOfBranch'] },
  },
});
