import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'unmanaged-jobs-creator': {
    title: 'Unmanaged Jobs Creator',
    page: () => import('./screens/unmanaged-jobs.view'),
  },
});
