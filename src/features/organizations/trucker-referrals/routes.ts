import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(`${BRANCH}.truckers`, {
  referrals: {
    title: 'Trucker Referrals',
    page: () => import('./screens/referrals.view'),
    sidebar: { beside: 'Truckers', icon: 'handshake', rights: ['isAdmin'] },
  },
  'referrals.new': { title: 'New', page: () => import('./screens/new-referral.view') },
  'referrals.show': {
    layout: () => import('./screens/referral.route'),
    page: () => import('./screens/referral.view'),
  },
  'referrals.show.edit': { title: 'Edit', page: () => import('./screens/edit-referral.view') },
  'referrals.show.edit.destroy': { title: 'Delete', page: () => import('./screens/delete-referral.view') },
});
