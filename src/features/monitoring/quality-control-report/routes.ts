import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'quality-control-requirements': {
    title: 'Quality Control Requirements',
    page: () => import('./screens/quality-control-requirements.view'),
    // Everybody can open this page, because the server returns only the plans that the user may see.
    admits: 'everybody',
    sidebar: { beside: 'Plans', icon: 'flask', rights: ['isMemberOfBranch'] },
  },
});
