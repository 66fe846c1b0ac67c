import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const HOME = 'equipment-movement-requirements';

export const routes = mount(BRANCH, {
  [HOME]: {
    title: 'Equipment Movement Requirements',
    page: () => import('./screens/board.view'),
    sidebar: { title: 'Equipment Moves', icon: 'equipment-movement' },
  },
  [`${HOME}.beta`]: () => import('./screens/beta.route'),
});
