import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'equipment-movement-requirements.export': {
    title: 'Equipment Movement Export',
    page: () => import('./screens/export.view'),
  },
});
