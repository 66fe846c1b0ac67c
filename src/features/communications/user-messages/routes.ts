import { mount } from '@core/router/tree/mount';
import { USER } from '@session/navigation/perspectives';

export const routes = mount(USER, {
  communications: { title: 'Communications', page: () => import('./screens/communications.view') },
  'communications.show': { title: 'Communication', page: () => import('./screens/communication.view') },
});
