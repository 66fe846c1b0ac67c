import { test as base } from '../harness/test';
import { crawlOptions } from './crawl-options';

export const test = base.extend({
  // Some screens begin by asking where the user is.
  permissions: ['geolocation'],
  geolocation: { latitude: 41.88, longitude: -87.83 },
  colorScheme: crawlOptions.isDark ? 'dark' : 'light',

  demo: async ({ demo }, provide) => {
    if (crawlOptions.isDark) for (const person of demo.db.all('users')) person.set({ 'dark-mode': 'on' });
    await provide(demo);
  },
});
