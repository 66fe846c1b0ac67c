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

  page: async ({ page }, provide) => {
    await page.addInitScript(openSectionsAsTheyAppear);
    await provide(page);
  },
});

/** A closed section draws and loads nothing, and would go unchecked. This runs in the page. */
function openSectionsAsTheyAppear(): void {
  const opened = new WeakSet<Element>();

  setInterval(() => {
    const closed = document.querySelectorAll<HTMLElement>('main :is(h2, h3, h4) > [aria-expanded="false"]');
    const next = [...closed].find((button) => !opened.has(button));
    if (!next) return;

    opened.add(next);
    next.click();
  }, 20);
}
