// While private information is hidden, no seeded person or company shows by name.
import { crawl } from './crawl';

const NAMED = { users: 'name', brokers: 'company-name', customers: 'company-name', truckers: 'company-name' };

crawl('masked', {
  settings: { isHidingPrivateInformation: true },

  async inspect({ tab, demo, start }) {
    await start();
    const problems = await tab.watcher.problems();
    const text = await tab.page.locator('body').innerText();

    const names = Object.entries(NAMED).flatMap(([type, key]) =>
      demo.db.all(type).map((row) => row.text(key)),
    );
    const shown = names.filter((name) => name && text.includes(name));

    return [...problems, ...shown.map((name) => `The real name "${name}" shows`)];
  },
});
