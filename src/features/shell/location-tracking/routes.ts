import { mount } from '@core/router/tree/mount';
import { USER } from '@session/navigation/perspectives';

export const routes = [
  mount('', {
    'location-tracking-diagnosis': {
      title: 'Location Tracking Diagnosis',
      page: () => import('./screens/diagnosis.view'),
    },
    'about.enable-location-tracking': {
      title: 'Enable Location',
      page: () => import('./screens/enable-location.view'),
    },
  }),

  mount(USER, {
    'submit-location': {
      title: 'Submit Location',
      page: () => import('./screens/submit-location.view'),
      sidebar: { group: 'Options', icon: 'location-arrow' },
    },
  }),
];
