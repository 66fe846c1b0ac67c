import { Service } from '@core/services/service';

/** A machine translation service. This base knows only the `phrases` that it is taught. */
export class Translator extends Service {
  phrases: Record<string, string> = {};

  /** Returns a translation for each text. It is empty if there is none. */
  async translateAll(texts: readonly string[], _from: string, _to: string): Promise<string[]> {
    const known = new Map(Object.entries(this.phrases));
    return texts.map((text) => known.get(text) ?? '');
  }
}
