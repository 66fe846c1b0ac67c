import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'equipment-movement-requirements.trips': { redirect: '~equipment-movement-requirements' },
  'equipment-movement-requirements.trips.show': () => import('./screens/trip.view'),
});
