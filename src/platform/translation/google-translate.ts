import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { isJsonObject } from '@lib/values/objects';
import { ErrorReports } from '../error-reports/error-reports';
import { UiStorage } from '../storage/ui-storage';
import { fillPhrase, phraseOf, translatedPhrase } from './phrase';
import { ProperNames } from './proper-names';
import { Translator } from './translator';

const CACHE_KEY = 'translationCache';
const CACHE_SIZE = 2000;
const BATCH_SIZE = 100;

/** After this time, the phone shows its notices and questions in English. */
const LONGEST_WAIT_MS = 3000;

/** A code such as "AM", "IL" or "CDT". A translator would take "AM" for a verb. */
const CODE = /^[^\p{Ll}\s]*$/u;

interface Batch {
  texts: string[];
  translations: Promise<string[]>;
}

/** Returns the language of a locale: "pt-BR" gives "pt". */
function languageOf(locale: string | null | undefined): string {
  return locale?.split('-')[0] || 'en';
}

/**
 * Translates the screens from English into the user's language. Each text is sent only once, and many texts share one request.
 * The translation of "12 min ago" is also used for "13 min ago".
 */
export class GoogleTranslate extends Service {
  @tracked accessor toLang = 'en';

  readonly #openBatches = new Map<string, Batch>();
  readonly #inFlight = new Map<string, Promise<string>>();

  changeLocale(locale: string | null | undefined): void {
    this.toLang = languageOf(locale);
  }

  /** Returns an empty text if there is no translation, or if the service fails. */
  async translate(text: string, from = 'en', to = this.toLang): Promise<string> {
    if (from === to || !/\p{L}/u.test(text) || CODE.test(text)) return '';

    return this.use(ProperNames).keepIn(text, (hidden) => this.#translate(hidden, from, to));
  }

  /** Use this for texts that the phone itself shows. With a slow connection, they show in English instead of late. */
  async translateInTime<Texts extends Record<string, string>>(texts: Texts): Promise<Texts> {
    if (this.toLang === 'en') return texts;

    const translations = Promise.all(
      Object.entries(texts).map(async ([key, text]) => [key, (await this.translate(text)) || text]),
    );
    const giveUp = new Promise<[]>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS, []));

    return { ...texts, ...Object.fromEntries(await Promise.race([translations, giveUp])) };
  }

  /** Call this for titles that users may search for before they are shown. */
  readonly learnTitles = (titles: readonly string[]): void => {
    for (const title of new Set(titles)) this.translate(title).catch(() => {});
  };

  /**
   * Returns the translation of a title, with and without accents, so that a search can find it. Returns an empty text
   * until the translation has arrived.
   */
  readonly otherTitle = (title: string): string => {
    const known = this.toLang === 'en' ? undefined : this.#known(title, 'en', this.toLang);
    return known ? `${known} ${known.normalize('NFD').replaceAll(/\p{M}/gu, '')}` : '';
  };

  deleteTranslationCache(): void {
    this.use(UiStorage).remove(CACHE_KEY);
  }

  async #translate(text: string, from: string, to: string): Promise<string> {
    // A list often contains many texts that differ only in their numbers. Translate just one of them.
    const key = cacheKey(phraseOf(text), from, to);
    const underWay = this.#inFlight.get(key);
    if (underWay && !(await underWay)) return '';

    const known = this.#known(text, from, to);
    if (known) return known;

    const translation = this.#addToBatch(text, from, to).finally(() => this.#inFlight.delete(key));
    this.#inFlight.set(key, translation);
    return translation;
  }

  #known(text: string, from: string, to: string): string | undefined {
    const cached = this.#cached(cacheKey(phraseOf(text), from, to)) ?? this.#cached(cacheKey(text, from, to));
    return cached && fillPhrase(cached, text);
  }

  #cached(key: string): string | undefined {
    const cached = this.use(UiStorage).get([CACHE_KEY, key]);
    return typeof cached === 'string' ? cached : undefined;
  }

  async #addToBatch(text: string, from: string, to: string): Promise<string> {
    const open = this.#openBatches.get(`${from}>${to}`);
    const batch = open && open.texts.length < BATCH_SIZE ? open : this.#openBatch(from, to);

    const position = batch.texts.push(text) - 1;
    return (await batch.translations)[position] ?? '';
  }

  /** Collects all texts that are needed at the same moment, and sends them together. */
  #openBatch(from: string, to: string): Batch {
    const texts: string[] = [];
    const translations = Promise.resolve().then(() => {
      this.#openBatches.delete(`${from}>${to}`);
      return this.#send(texts, from, to);
    });

    this.#openBatches.set(`${from}>${to}`, { texts, translations });
    return { texts, translations };
  }

  async #send(texts: readonly string[], from: string, to: string): Promise<string[]> {
    try {
      const translations = await this.use(Translator).translateAll(texts, from, to);
      this.#cache(
        texts.map((text, position) => {
          const translation = translations[position] ?? '';
          const phrase = translatedPhrase(translation, text);

          return phrase
            ? [cacheKey(phraseOf(text), from, to), phrase]
            : [cacheKey(text, from, to), translation];
        }),
      );
      return translations;
    } catch (error) {
      this.use(ErrorReports).warning('Error translating text', error);
      return [];
    }
  }

  #cache(entries: readonly [key: string, translation: string | undefined][]): void {
    const added = entries.filter(([, translation]) => translation);
    if (added.length === 0) return;

    const storage = this.use(UiStorage);
    const stored = storage.get(CACHE_KEY);
    const kept = isJsonObject(stored) ? Object.entries(stored) : [];
    storage.set(CACHE_KEY, Object.fromEntries([...kept, ...added].slice(-CACHE_SIZE)));
  }
}

function cacheKey(text: string, from: string, to: string): string {
  return `${from}>${to}:${text}`;
}
