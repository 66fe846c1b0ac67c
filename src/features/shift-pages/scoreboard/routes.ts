import { mount } from '@core/router/tree/mount';
import { BRANCH, TRUCKER } from '@session/navigation/perspectives';

const views = () => import('./screens/scoreboard.view');
const title = 'Shift Scoreboard';
const sidebar = { beside: 'Active Shifts', icon: 'report' } as const;

export const routes = [
  mount(BRANCH, {
    'shift-scoreboard': {
      title,
      page: () => views().then(({ BranchScoreboardView }) => BranchScoreboardView),
      sidebar,
    },
  }),
  mount(TRUCKER, {
    'shift-scoreboard': {
      title,
      page: () => views().then(({ TruckerScoreboardView }) => TruckerScoreboardView),
      fallbackRoute: `${TRUCKER}.shifts`,
      sidebar: { ...sidebar, rights: ['isManagerOfTrucker'] },
    },
  }),
];
