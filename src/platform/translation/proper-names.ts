import { Service } from '@core/services/service';

const WORD = /[\p{L}\p{N}]+/gu;

/** Returns all pairs of words that follow each other: "North Yard Gate" gives "North Yard" and "Yard Gate". */
function pairsIn(text: string): string[] {
  const words = text.match(WORD) ?? [];
  return words.slice(1).map((word, position) => `${words[position]} ${word}`);
}

/** Replaces a name during the translation. Translation services take such a word for a code, and do not change it. */
const standInOf = (position: number) => `QX${String.fromCodePoint(65 + position)}`;

/**
 * The names of people, companies, places and materials. They must not be translated. Each record
 * adds its names when it is loaded.
 */
export class ProperNames extends Service {
  readonly #names = new Set<unknown>();
  /**
   * Names with several words, by their first two words. Single words are left out, because "Stone"
   * in a sentence may not be a name.
   */
  readonly #longNames = new Map<string, Set<string>>();

  add(name: unknown): void {
    if (this.#names.has(name)) return;
    this.#names.add(name);

    const [start] = typeof name === 'string' ? pairsIn(name) : [];
    if (start) this.#longNames.set(start, (this.#longNames.get(start) ?? new Set()).add(String(name)));
  }

  /** Whether a text consists only of names, such as "Ridge Road | 26-102". */
  cover(text: string): boolean {
    const isName = (part: string) => this.#names.has(part) || !/\p{L}/u.test(part);

    return isName(text) || text.split(/ [|·] |, /).every(isName);
  }

  /**
   * Translates a sentence, but keeps the names in it: "Values of Ridge Road Paving". Returns an empty text if
   * the translation has lost a name.
   */
  async keepIn(text: string, translate: (text: string) => Promise<string>): Promise<string> {
    const kept: string[] = [];
    let hidden = text;
    for (const name of this.#longNamesIn(text)) {
      // A short name may have been part of a longer one, which is already replaced.
      if (hidden.includes(name)) hidden = hidden.replaceAll(name, standInOf(kept.push(name) - 1));
    }

    const translation = await translate(hidden);
    return kept.reduce(
      (line, name, position) =>
        line.includes(standInOf(position)) ? line.replaceAll(standInOf(position), () => name) : '',
      translation,
    );
  }

  #longNamesIn(text: string): string[] {
    return pairsIn(text)
      .flatMap((pair) => [...(this.#longNames.get(pair) ?? [])])
      .filter((name) => text.includes(name))
      .toSorted((one, other) => other.length - one.length);
  }
}
