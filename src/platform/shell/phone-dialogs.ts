import { Service } from '@core/services/service';
import { GoogleTranslate } from '../translation/google-translate';
import { Native } from './native';
import type { Confirmation } from './phone-shell';

/** Shows the phone's own dialogs, in the user's language. In a browser, it shows none, and the answer is always no. */
export class PhoneDialogs extends Service {
  async alert(notice: { title: string; message: string }): Promise<void> {
    const shown = await this.use(GoogleTranslate).translateInTime(notice);
    await this.use(Native).shell?.dialogs.alert(shown);
  }

  async confirm(question: Confirmation): Promise<boolean> {
    const shown = await this.use(GoogleTranslate).translateInTime({ ...question });
    return Boolean(await this.use(Native).shell?.dialogs.confirm(shown));
  }

  /** Returns the place of the chosen option, or -1. */
  async choose(title: string, options: readonly string[]): Promise<number> {
    const shown = await this.use(GoogleTranslate).translateInTime(
      Object.fromEntries([title, ...options].entries()),
    );
    const [ownTitle = title, ...ownOptions] = Object.values(shown);

    return (await this.use(Native).shell?.dialogs.choose(ownTitle, ownOptions)) ?? -1;
  }
}
