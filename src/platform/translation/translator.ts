import { Service } from '@core/services/service';

/** A machine translation service. This base knows only the `phrases` that it is taught. */
export class Translator extends Service {
  phrases: Record<string, string> = {};

  /** One translation for each text, empty where there is none. */
  async translateAll(texts: readonly string[], _from: string, _to: string): Promise<string[]> {
    const known = new Map(Object.entries(this.phrases));
    return texts.map((text) => known.get(text) ?? '');
  }
}
