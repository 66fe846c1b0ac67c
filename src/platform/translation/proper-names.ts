import { Service } from '@core/services/service';

/** What people, companies, places and materials are called: no translation may change it. The records teach it as they arrive. */
export class ProperNames extends Service {
  readonly #names = new Set<unknown>();

  add(name: unknown): void {
    this.#names.add(name);
  }

  /** Whether a text has no words beside names: "Ridge Road | 26-102". */
  cover(text: string): boolean {
    const isName = (part: string) => this.#names.has(part) || !/\p{L}/u.test(part);

    return isName(text) || text.split(/ [|·] |, /).every(isName);
  }
}
