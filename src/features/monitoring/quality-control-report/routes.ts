import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'quality-control-requirements': {
    title: 'Quality Control Requirements',
    page: () => import('./screens/quality-control-requirements.view'),
    // The report's measurements are the plans' own, which the server shows to whom they concern.
    admits: 'everybody',
    sidebar: { beside: 'Plans', icon: 'flask', rights: ['isMemberOfBranch'] },
  },
});
