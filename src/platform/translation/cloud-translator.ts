import { Configuration } from '../configuration/configuration';
import { Internet } from '../network/internet';
import { Translator } from './translator';

const ADDRESS = 'https://translation.googleapis.com/language/translate/v2';

interface Translations {
  data: { translations: { translatedText: string }[] };
}

/** Translates with Google Cloud Translation, which accepts many texts in one request. */
export class CloudTranslator extends Translator {
  override async translateAll(texts: readonly string[], from: string, to: string): Promise<string[]> {
    const query = new URLSearchParams({ key: this.use(Configuration).googleTranslateKey ?? '' });

    const response = (await this.use(Internet).fetchJson(`${ADDRESS}?${query}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ q: texts, source: from, target: to, format: 'text' }),
    })) as Translations;

    return response.data.translations.map(({ translatedText }) => translatedText);
  }
}
