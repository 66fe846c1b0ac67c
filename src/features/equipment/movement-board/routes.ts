import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const HOME = 'equipment-movement-requirements';

export const routes = mount(BRANCH, {
  [HOME]: {
    title: 'Equipment Moves',
    page: () => import('./screens/board.view'),
    sidebar: { icon: 'equipment-movement' },
  },
  [`${HOME}.beta`]: () => import('./screens/beta.route'),
});
