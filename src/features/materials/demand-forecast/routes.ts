import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-demand-forecast': {
    title: 'Material Demand Forecast',
    page: () => import('./screens/demand-forecast.view'),
  },
});
