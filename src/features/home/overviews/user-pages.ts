import type { Attachment, SidebarEntry } from '@core/router/tree/mount';

const PAGES: Record<string, { sidebar: SidebarEntry }> = {
  info: { sidebar: { title: 'Profile', icon: 'circle-info' } },
  calendar: { sidebar: { group: 'Options' } },
  meetings: { sidebar: { group: 'Options' } },
  assignments: { sidebar: { group: 'Options', icon: 'laborer' } },
  'action-items': { sidebar: { group: 'Options' } },
  'device-and-location': { sidebar: { title: 'Device and Location', group: 'Options', icon: 'mobile' } },
  shifts: { sidebar: { title: 'Shifts', group: 'Options', icon: 'job-schedule-shift' } },
  notifications: { sidebar: { group: 'Options', altTitles: ['alertoo'] } },
  communications: { sidebar: { group: 'Options', icon: 'envelope' } },
  memberships: { sidebar: { group: 'Options' } },
  'notification-feeds': {
    sidebar: {
      title: 'Notification Feed',
      group: 'Options',
      icon: 'bell',
      shouldRender: ({ user }) => user?.isGeneratingNotificationPostsExplicit === true,
    },
  },
  incidents: { sidebar: { group: 'Reports' } },
  'driver-report-card': { sidebar: { group: 'Reports', icon: 'star' } },
  feedback: { sidebar: { group: 'Reports', icon: 'comment' } },
  'time-sheets-summary': { sidebar: { group: 'Reports', icon: 'time-sheet' } },
  labs: { sidebar: { group: 'Other', icon: 'flask' } },
};

/** A user's sidebar, in the order above. Each entry shows once a feature serves its route. */
export const USER_PAGES: Record<string, Attachment> = Object.fromEntries(
  Object.entries(PAGES).map(([route, { sidebar }], order) => [route, { sidebar: { ...sidebar, order } }]),
);
