import { Service } from '@core/services/service';

/** Translates texts. This base class knows only the `phrases` that a test sets. */
export class Translator extends Service {
  phrases: Record<string, string> = {};

  /** Returns a translation for each text. It is empty if there is none. */
  async translateAll(texts: readonly string[], _from: string, _to: string): Promise<string[]> {
    const known = new Map(Object.entries(this.phrases));
    return texts.map((text) => known.get(text) ?? '');
  }
}
