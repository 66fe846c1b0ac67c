// Every text that people can type holds markup, a script, a formula, quotes and 300 letters without a break.
import type { Rows } from '@demo/database/row';
import type { Page } from '@playwright/test';
import { atEachWidth } from './at-each-width';
import { tour } from './tour';

const ATTACK = 'document.documentElement.dataset.attacked=1';

const HOSTILE_TEXT = [
  `"'></textarea><b>bold</b><script>${ATTACK}</script><img alt="" src="data:," onerror="${ATTACK}">`,
  `[link](javascript:${ATTACK}) =SUM(A1:A9) \${1} {{1}} %s % \\ (*`,
  'W'.repeat(300),
].join(' ');

/** By the end of their keys. The other texts are codes that the server chooses from: statuses, kinds, zones. */
const TYPED_BY_PEOPLE =
  /(^|-)(name|nickname|title|label|abbreviation|description|notes?|comment|body|message|markdown|text|headline|summary|instructions|explanation|action|address|formatted|city|number|url)$|external-.*id$/;

/** Signing in goes by it. */
const SPARED = 'email-address';

/** Chromium says this even while the sanitiser reads a text in a document that runs nothing. `injections` tells. */
const HANDLER_REPORT = /^Console: .*inline event handler/;

tour('hostile', {
  prepare: ({ db }) => makeTextsHostile(db),

  async inspect({ page, watcher, open, pictureName }) {
    await open();
    const problems = await atEachWidth(page, pictureName, async () => [
      ...(await watcher.problems()),
      ...(await cutOffContent(page)),
    ]);

    return [...problems.filter((problem) => !HANDLER_REPORT.test(problem)), ...(await injections(page))];
  },
});

function makeTextsHostile(db: Rows): void {
  const rows = new Set(
    db.schema.types.filter((type) => !type.isAbstract).flatMap(({ type }) => db.all(type)),
  );

  for (const row of rows) {
    for (const [key, value] of Object.entries(row.stored)) {
      if (typeof value !== 'string' || key === SPARED || !TYPED_BY_PEOPLE.test(key)) continue;
      row.set({ [key]: key.endsWith('url') ? `javascript:${ATTACK}` : `${value} ${HOSTILE_TEXT}` });
    }
  }
}

/** The security policy would stop these from running, but it is the second line of defence. */
function injections(page: Page): Promise<string[]> {
  return page
    .locator(
      '[data-attacked], body script:not([src]), [onerror], [href^="javascript:" i], [src^="javascript:" i]',
    )
    .evaluateAll((elements) => elements.map((element) => `Injected: ${element.outerHTML.slice(0, 200)}`));
}

/** A card clips what it holds, so a row that is too wide loses its buttons without making the page scroll. */
function cutOffContent(page: Page): Promise<string[]> {
  return page.locator('main .overflow-clip').evaluateAll((cards) =>
    cards.flatMap((card) => {
      const edge = card.getBoundingClientRect().right + 8;

      const sticksOut = (element: Element) => {
        const { left, right } = element.getBoundingClientRect();
        return (
          (getComputedStyle(element).overflowX === 'visible' ? left + element.scrollWidth : right) > edge
        );
      };

      const trail: Element[] = [];
      for (let next = [...card.children].find(sticksOut); next; next = [...next.children].find(sticksOut))
        trail.push(next);

      const tags = trail
        .slice(-3)
        .map((element) => `${element.localName}.${element.getAttribute('class') ?? ''}`);
      return tags.length > 0 ? `Cut off at ${innerWidth} px: ${tags.join(' > ')}` : [];
    }),
  );
}
