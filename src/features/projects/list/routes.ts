import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const list: Attachment = { title: 'Projects', page: () => import('./screens/projects.view') };

export const routes = [
  mount(BRANCH, { projects: { ...list, sidebar: { icon: 'project' } } }),
  mount(CUSTOMER, {
    projects: {
      ...list,
      sidebar: { icon: 'project', rights: ['isManagerOfCustomer'] },
    },
  }),
  mount(DEVELOPER, { projects: { ...list, sidebar: { group: 'Planning', icon: 'project', isMain: true } } }),
];
