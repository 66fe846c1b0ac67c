import { Service } from '@core/services/service';
import { GoogleTranslate } from '../translation/google-translate';
import { Native } from './native';
import type { Confirmation } from './phone-shell';

/** A question in English is better than one that a weak signal holds back. */
const PATIENCE = 3000;

/** The phone's own dialogs, in the user's language. Without a phone nothing is asked, and nobody agrees. */
export class PhoneDialogs extends Service {
  async alert(notice: { title: string; message: string }): Promise<void> {
    const shown = await this.#translated(notice);
    await this.use(Native).shell?.dialogs.alert(shown);
  }

  async confirm(question: Confirmation): Promise<boolean> {
    const shown = await this.#translated({ ...question });
    return Boolean(await this.use(Native).shell?.dialogs.confirm(shown));
  }

  /** Returns the position of the chosen option, or -1. */
  async choose(title: string, options: readonly string[]): Promise<number> {
    const shown = await this.#translated(Object.fromEntries([title, ...options].entries()));
    const [ownTitle = title, ...ownOptions] = Object.values(shown);

    return (await this.use(Native).shell?.dialogs.choose(ownTitle, ownOptions)) ?? -1;
  }

  async #translated<Texts extends Record<string, string>>(texts: Texts): Promise<Texts> {
    const translator = this.use(GoogleTranslate);
    if (translator.toLang === 'en') return texts;

    const translations = Promise.all(
      Object.entries(texts).map(async ([key, text]) => [key, (await translator.translate(text)) || text]),
    );
    const giveUp = new Promise<[]>((resolve) => setTimeout(resolve, PATIENCE, []));

    return { ...texts, ...Object.fromEntries(await Promise.race([translations, giveUp])) };
  }
}
