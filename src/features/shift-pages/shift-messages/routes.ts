import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'shifts.show.broadcast-messages': { redirect: `${TRUCKER}.shifts.show` },
  'shifts.show.broadcast-messages.show': {
    title: 'Message',
    page: () => import('./screens/broadcast-message.view'),
  },
});
