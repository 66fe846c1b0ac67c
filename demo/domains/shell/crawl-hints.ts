import { crawlHints } from '@demo/engine/crawl-hints';

export const shellCrawlHints = crawlHints({
  types: { branch_id: 'brokers' },
  neverEmpty: ['browse.users', 'settings', 'application-settings', 'service-types', 'unit-of-measures'],
  routes: {
    login: { isSignedOut: true, params: () => ({ contact_method: 'planner@example.com' }) },
    'not-found': { params: () => ({ path: 'no/such/page' }), expectedReport: 'route not found' },
    'browse.users.show': { optionalRequests: /^\/v1\/users\?filter\[name\]/ },
    // Whoever may not read driver days does without the link to today's.
    'location-tracking-diagnosis': { optionalRequests: /^\/v1\/trucker-shift-sets\?/ },
    to: { skip: 'A short link shows nothing of its own' },
    'show.preferences': { skip: 'It only forwards to the settings' },
  },
});
