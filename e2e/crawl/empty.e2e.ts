// Opens each screen with nothing but the records in its address: an organization without data, a plan without shifts.
import type { Row, Rows } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import type { Page } from '@playwright/test';
import { atEachWidth } from './at-each-width';
import { crawl, type Stop } from './crawl';
import { crawlOptions } from './crawl-options';
import { SESSION_REQUEST } from './session-requests';

/** The types that the server fills before the first organization exists. */
const BUILT_IN = [
  'application-settings',
  'unit-of-measures',
  'service-types',
  'service-type-unit-of-measures',
];

const LIST_REQUEST = new RegExp(String.raw`^/v1/(?!${SESSION_REQUEST})[\w-]+(/\d+/[\w-]+)?(\?|$)`);

crawl('empty', {
  async inspect(stop) {
    const { page, watcher } = stop.tab;
    const { db } = stop.demo;

    const user = db.get('users', DEMO_USERS[crawlOptions.user ?? 'admin'].id);
    keepOnly(db, [
      user,
      ...user.many('memberships'),
      ...BUILT_IN.flatMap((type) => db.all(type)),
      ...stop.visit.rows,
    ]);

    await stop.start();

    return atEachWidth(stop, async () => [
      ...(await watcher.problems()),
      ...(await missingEmptyState(stop)),
      ...(await emptyBoxes(page)),
    ]);
  },
});

/** Any screen that asks for a list counts as a list screen, unless it is a record's page or a form, or is hinted. */
async function missingEmptyState({ tab: { page }, demo, screen, visit }: Stop): Promise<string[]> {
  const asksForList = demo.requests.some(({ address }) => LIST_REQUEST.test(address));
  const isOfRecord = /(:\w+(\/edit)?|\/destroy)$/.test(screen.pattern);
  if (!asksForList || isOfRecord || visit.isNeverEmpty) return [];

  const shown = page.locator(
    'main :is(form:not([role="search"]), [data-empty-state]:not([role="alert"] *)):visible',
  );
  return (await shown.count()) > 0 ? [] : ['It shows no empty state'];
}

/** A table with nothing under its headers, or a card that has a bare title and nothing else to say. */
function emptyBoxes(page: Page): Promise<string[]> {
  return page.locator('main :is(.rounded-card.divide-y, table):visible').evaluateAll((boxes: HTMLElement[]) =>
    boxes
      .filter((box) => {
        if (box instanceof HTMLTableElement) return !box.querySelector('tbody tr');

        const title = box.querySelector<HTMLElement>('h2, h3, h4')?.innerText ?? '';
        const buttons = Array.from(box.querySelectorAll<HTMLElement>('button, a'), (each) => each.innerText);
        const rest = [title, ...buttons].reduce((text, part) => text.replace(part, ''), box.innerText);

        // The last is the value of an inline editor, which shows inside its button.
        const content = 'li, input, textarea, img, [aria-expanded], button > .sr-only + span';

        return rest.trim() === '' && !box.querySelector(content);
      })
      .map((box) => `Nothing shows under "${box.innerText.trim()}"`),
  );
}

/** Removes all but these rows and those that they belong to. */
function keepOnly(db: Rows, rows: readonly Row[]): void {
  const kept = new Set(rows);

  for (const row of kept) {
    for (const { key, isMany } of row.schema.relationships.values()) {
      if (!isMany) for (const parent of row.many(key)) kept.add(parent);
    }
  }

  for (const { type, isAbstract } of db.schema.types) {
    if (!isAbstract) for (const row of db.all(type)) if (!kept.has(row)) row.remove();
  }
}
