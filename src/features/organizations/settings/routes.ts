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

    // Older links still use this address.
    preferences: { redirect: '~settings' },
  };
}

export const routes = [
  // Everybody may open the settings of a branch, but only its members see them in the menu.
  mount(BRANCH, settingsRoutes(['isMemberOfBranch'])),
  mount(BRANCH, { settings: { admits: 'everybody' }, preferences: { admits: 'everybody' } }),
  mount([CUSTOMER, TRUCKER], settingsRoutes()),
];
