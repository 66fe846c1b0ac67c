import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER, USER } from '@session/navigation/perspectives';

const list = () => import('./screens/feedbacks.view');
const SHOW: Attachment = { page: () => import('./screens/feedback.view') };

export const routes = [
  mount(BRANCH, {
    feedback: {
      title: 'Shift Feedback',
      page: list,
      sidebar: { reportHeading: 'Trucking', icon: 'star' },
    },
    'truckers.feedback': { redirect: `${BRANCH}.feedback` },
  }),

  mount([CUSTOMER, TRUCKER], {
    'monitor.trucker-management.feedback': {
      title: 'Shift Feedback',
      page: list,
      sidebar: { reportHeading: 'Trucking', icon: 'star' },
    },
    'monitor.trucker-management.feedback.show': SHOW,
    feedback: { title: 'Feedback', page: () => import('./screens/relocated-feedback.route') },

    'shifts.show.feedback': { title: 'Feedback', redirect: '~shifts.show' },
    'shifts.show.feedback.new': { title: 'New', page: () => import('./screens/new-feedback.view') },
    'shifts.show.feedback.show': SHOW,
  }),

  mount(TRUCKER, {
    'feedback.show': { redirect: `${TRUCKER}.monitor.trucker-management.feedback.show` },
    // A trucker does not rate its own shifts.
    'shifts.show.feedback.new': { admits: ['isAdmin'] },
  }),
  mount(USER, { feedback: { title: 'Feedback', page: () => import('./screens/user-feedback.view') } }),
];
