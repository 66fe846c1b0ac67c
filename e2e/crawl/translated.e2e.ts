// Most languages need more room than English.
import type { Database } from '@demo/database/database';
import { atEachWidth } from './at-each-width';
import { crawl } from './crawl';

crawl('translated', {
  prepare: letUsersReadSpanish,

  async inspect(stop) {
    const { tab } = stop;
    await stop.start();

    return atEachWidth(stop, async () => {
      const problems = await tab.watcher.problems();
      await tab.page.evaluate(lengthenTranslatedTexts);
      return problems;
    });
  },
});

function letUsersReadSpanish(db: Database): void {
  const language = db.where('languages', { code: 'es' })[0]?.id;

  for (const row of db.all('user-languages')) row.set({ 'is-default': false });
  for (const user of db.all('users'))
    db.add('user-languages', { user: user.id, language, 'is-default': true });
}

/** No translation service is at hand, so the words that it would get only grow. This runs in the page. */
function lengthenTranslatedTexts(): void {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);

  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    const nearest = text.parentElement?.closest(
      '[data-has-translate-modifier], [translate="no"], textarea, [contenteditable], script, style',
    );

    if (nearest?.matches('[data-has-translate-modifier]') && !text.data.includes('ó'))
      text.data = text.data.replaceAll(
        /\p{L}{2,}/gu,
        (word) => word + 'ó'.repeat(Math.ceil(word.length / 3)),
      );
  }
}
