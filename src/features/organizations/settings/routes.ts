import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import type { Right } from '@session/rights/rights';

function settingsRoutes(rights?: readonly Right[]): Record<string, Attachment> {
  return {
    settings: {
      title: 'Settings',
      page: () => import('./screens/settings.view'),
      sidebar: { icon: 'settings', rights },
    },

    // Kept for older links.
    preferences: { redirect: '~settings' },
  };
}

export const routes = [
  // Everybody may open a branch, but its settings are of use to its members only.
  mount(BRANCH, settingsRoutes(['isMemberOfBranch'])),
  mount(BRANCH, { settings: { admits: 'everybody' }, preferences: { admits: 'everybody' } }),
  mount([CUSTOMER, TRUCKER], settingsRoutes()),
];
