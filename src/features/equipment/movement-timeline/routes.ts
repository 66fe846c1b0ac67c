import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'equipment-movement-requirements.timeline': {
    title: 'Timeline',
    page: () => import('./screens/timeline.view'),
  },
});
