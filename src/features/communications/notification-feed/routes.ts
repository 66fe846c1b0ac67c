import { mount } from '@core/router/tree/mount';
import { USER } from '@session/navigation/perspectives';

export const routes = mount(USER, {
  'notification-feeds': { title: 'Notifications', page: () => import('./screens/feed.view') },
  'notification-feeds.show': { title: 'Notification', page: () => import('./screens/notification.view') },
});
