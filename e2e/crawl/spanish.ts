// Most languages need more room than English. No translation service is at hand, so the words that it would get only grow.
import type { Database } from '@demo/database/database';
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import type { Page } from '@playwright/test';

/** Only drivers and crews have all of their screens translated, so the reader joins a crew. */
export function letReadSpanish(db: Database, reader: DemoUser): void {
  const user = DEMO_USERS[reader].id;
  const language = db.where('languages', { code: 'es' })[0]?.id;

  for (const spoken of db.where('user-languages', { user })) spoken.set({ 'is-default': false });
  db.add('user-languages', { user, language, 'is-default': true });
  db.add('laborers', { user, organization: db.all('customers')[0], 'labor-classification': 1 });
}

export function lengthenTranslatedTexts(page: Page): Promise<void> {
  return page.evaluate(async () => {
    // At a new width some of them are drawn anew.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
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
  });
}
