import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  ...referenceRoutes('projects.show.project-labor-classifications', () => import('./labor-classifications'), {
    title: 'Labor Classifications',
    sidebar: { group: 'Management', icon: 'hard-hat' },
  }),
  ...referenceRoutes(
    'projects.show.project-trailer-classifications',
    () => import('./trailer-classifications'),
    { title: 'Trailer Classifications', sidebar: { group: 'Management', icon: 'trailer' } },
  ),
});
