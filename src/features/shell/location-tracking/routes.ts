import { mount } from '@core/router/tree/mount';
import { USER } from '@session/navigation/perspectives';
import { userIdFromRoute } from '@session/navigation/user-id-from-route';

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
      sidebar: {
        group: 'Options',
        icon: 'location-arrow',
        // Only an administrator can place somebody else on the map.
        shouldRender: (user, params) => user.isAdmin || userIdFromRoute({ params }, user) === user.userId,
      },
    },
  }),
];
