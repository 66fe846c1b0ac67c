import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-production-plans.show.broadcast-messages': {
    title: 'Broadcast Messages',
    page: () => import('./screens/broadcast-messages.view'),
  },
});
