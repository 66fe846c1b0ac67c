import { mount } from '@core/router/tree/mount';
import { BRANCH, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, DEVELOPER], {
  'projects.new': { title: 'New', page: () => import('./screens/new-project.view') },
  'projects.show.edit': { title: 'Edit', page: () => import('./screens/edit-project.view') },
});
