/*
 * Mounts three monitoring reports: volume and safety meetings for both branches and customers,
 * trucking cost for branches only, plus a project monitor for administrators. Pages that appear in
 * two places share one definition, and each screen is imported when its page function is called.
 */
import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

/**
 * Spread into the branch and the customer mount, so a change of title or screen reaches both.
 */
const calendarVolume = { title: 'Calendar Volume', page: () => import('./screens/calendar-volume.view') };
/**
 * Kept apart from the page because it goes under the sidebar key of each mount.
 */
const volumeEntry = { reportHeading: 'Production', icon: 'calendar-days' } as const;

const safetyMeetings = { title: 'Safety Meetings', page: () => import('./screens/safety-meetings.view') };
const safetyEntry = { reportHeading: 'Safety', icon: 'users' } as const;

export const routes = [
  mount(BRANCH, {
    'monitor.calendar-volume': {
      ...calendarVolume,
      sidebar: volumeEntry,
    },
    'monitor.safety-meeting-report': {
      ...safetyMeetings,
      sidebar: safetyEntry,
    },
    'monitor.cost-code-trucking-cost-summary': {
      title: 'Trucking Cost by Cost Code',
      page: () => import('./screens/cost-code-cost.view'),
      sidebar: { reportHeading: 'Cost', icon: 'report' },
    },
  }),
  mount(CUSTOMER, {
    'monitor.calendar-volume': { ...calendarVolume, sidebar: volumeEntry },
    'monitor.safety-meeting-report': { ...safetyMeetings, sidebar: safetyEntry },
  }),
  mount('monitor.admin', {
    'project-monitor': {
      title: 'Project Monitor',
      page: () => import('./screens/project-monitor.view'),
      sidebar: { reportHeading: 'Production', icon: 'project' },
    },
  }),
];
