import { mount } from '@core/router/tree/mount';
import { ADMIN } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

/** The lists in which administrators describe the product itself, such as its tours. */
export const routes = mount(ADMIN, {
  ...referenceRoutes('ui-tours', () => import('./lists/ui-tours'), {
    title: 'UI Tours',
    sidebar: { group: 'Administration', icon: 'circle-info' },
    screens: ['new', 'show', 'edit'],
  }),
  ...referenceRoutes('features', () => import('./lists/features'), {
    title: 'Features',
    sidebar: { group: 'Administration', icon: 'layers' },
    screens: ['show'],
  }),
});
