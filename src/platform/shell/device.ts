import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { randomId } from '@lib/text/random-id';
import { Page } from '../page/page';
import { BrowserStorage } from '../storage/browser-storage';
import { Native } from './native';

const BROWSER_ID_KEY = 'device-id';

/** The id and the language of this phone or browser. Both are empty until they were read. */
export class Device extends Service {
  @tracked accessor id = '';
  @tracked accessor languageTag = '';

  /** On such phones, the keyboard for numbers has a comma but no point. */
  readonly hasDecimalComma: boolean = new Intl.NumberFormat().format(0.5).includes(',');

  /** Returns the device's id. It never fails, because signing in needs it. */
  readonly whenIdentified: Promise<string> = this.#identify();

  async #identify(): Promise<string> {
    const { shell } = this.use(Native);
    const [id, languageTag] = shell
      ? await Promise.all([shell.getDeviceId().catch(() => ''), shell.getLanguageTag().catch(() => '')])
      : [];

    this.languageTag = languageTag || this.use(Page).languageTag;
    this.id = id || this.#browserId();
    return this.id;
  }

  #browserId(): string {
    const storage = this.use(BrowserStorage);
    const id = storage.getItem(BROWSER_ID_KEY) || randomId();

    storage.setItem(BROWSER_ID_KEY, id);
    return id;
  }
}
