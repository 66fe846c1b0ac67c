import { mount } from '@core/router/tree/mount';

export const routes = mount('browse', {
  'incidents-feed': { title: 'Incidents Feed', page: () => import('./screens/incidents-feed.view') },
});
