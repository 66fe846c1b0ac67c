import { resource } from '@demo/engine/resource';

export const recentlyActiveJobSites = resource('job-sites', {
  filters: {
    'active-since': (site, { text }) =>
      site.text('created-at') >= text ||
      site.db
        .where('job-production-plans', { 'job-site': site })
        .some((plan) => plan.text('start-on') >= text),
  },
});
