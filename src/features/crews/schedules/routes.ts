import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'crew-schedule': {
    title: 'Crew Schedule',
    page: () => import('./screens/crew-schedule.view'),
    sidebar: { beside: 'Crew Calendar', icon: 'crew', rights: ['isManagerOfCustomer'] },
  },
});
