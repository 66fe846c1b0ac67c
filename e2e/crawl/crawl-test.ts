import { keepOffTheInternet, startClockAt } from '@testing/browser/prepare-context';
import { TEST_TIME } from '@testing/test-time';
import { test as base } from '../harness/test';
import { crawlOptions } from './crawl-options';
import { Tab } from './tab';

export const test = base.extend<object, { tab: Tab }>({
  tab: [
    async ({ browser, host }, provide, { project }) => {
      const { locale, timezoneId, contextOptions } = project.use;
      const served = await host.serve({ clientFolder: process.env.E2E_CLIENT_FOLDER });

      const context = await browser.newContext({
        ...contextOptions,
        locale,
        timezoneId,
        colorScheme: crawlOptions.isDark ? 'dark' : 'light',
        // Some screens begin by asking where the user is.
        permissions: ['geolocation'],
        geolocation: { latitude: 41.88, longitude: -87.83 },
      });
      await startClockAt(context, TEST_TIME);
      await context.addInitScript(openSectionsAsTheyAppear);
      await context.addInitScript(showPauses);

      const tab = new Tab(await context.newPage(), served);
      await keepOffTheInternet(tab.page);
      // The popup may have closed by itself.
      tab.page.on('popup', (popup) => popup.close().catch(() => {}));
      await tab.load();
      await provide(tab);

      await context.close();
      served.close();
    },
    { scope: 'worker', timeout: 120_000 },
  ],
});

/** A closed section draws and loads nothing, and would go unchecked. This runs in the page. */
function openSectionsAsTheyAppear(): void {
  const opened = new WeakSet<Element>();

  setInterval(() => {
    const closed = document.querySelectorAll<HTMLElement>('main :is(h2, h3, h4) > [aria-expanded="false"]');
    const next = [...closed].find((button) => !opened.has(button));

    // So that the page does not count as at rest between two sections.
    document.documentElement.toggleAttribute('data-opening', Boolean(next));
    if (!next) return;

    opened.add(next);
    next.click();
  }, 20);
}

/** A load that waits for typing to stop would otherwise be seen on some runs and not on others. This runs in the page. */
function showPauses(): void {
  const start = window.setTimeout.bind(window);
  const cancel = window.clearTimeout.bind(window);
  const pauses = new Set<number | undefined>();

  const show = () => document.documentElement.toggleAttribute('data-pausing', pauses.size > 0);
  const end = (timer: number | undefined) => pauses.delete(timer) && show();

  Object.assign(window, {
    setTimeout(work: () => void, delay = 0, ...values: unknown[]) {
      const timer = start(work, delay, ...values);

      if (delay >= 100 && delay < 1000) {
        pauses.add(timer);
        show();
        start(() => end(timer), delay);
      }
      return timer;
    },

    clearTimeout(timer?: number) {
      cancel(timer);
      end(timer);
    },
  });
}
