import type { App } from '@core/services/app';
import { containsText, inOneWord } from '@lib/text/search';
import { GoogleTranslate } from '@platform/translation/google-translate';

/** Whether a row has this title, in English or in the reader's language, with or without spaces. */
export function isTitled(app: App, title: string, text: string): boolean {
  const titles = `${title} ${app.use(GoogleTranslate).otherTitle(title)}`;
  return containsText(inOneWord(titles), inOneWord(text));
}
