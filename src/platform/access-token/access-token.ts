import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { Configuration } from '../configuration/configuration';
import type { Unsubscribe } from '../events/listeners';
import { Native } from '../shell/native';
import { BrowserStorage } from '../storage/browser-storage';
import { Cookies } from '../storage/cookies';
import { SESSION_KEY, storedSessionFor, tokenIn } from './stored-session';

const WITHDRAWN = 'withdrawn';

const PROBE = `${SESSION_KEY}-probe`;

/** No session is longer. */
const PROBE_LENGTH = 4000;

const SERVER_COOKIES = ['ovan_session', 'ovan_session-expiration_time'];

/** The proof of sign-in, and its keeping between visits: in the phone shell's preferences, else in the browser. */
export class AccessToken extends Service {
  /** The token that requests carry. Setting it stores nothing; `persist` does. */
  @tracked accessor value: string | null = null;

  /** Takes up the token of an earlier visit, if there is one. */
  async restore(): Promise<string | null> {
    this.value = await this.readStored();
    return this.value;
  }

  /** The token that a new page would take up. */
  async readStored(): Promise<string | null> {
    const { shell } = this.use(Native);
    return tokenIn(shell ? await shell.preferences.get(SESSION_KEY) : this.#readFromBrowser());
  }

  async persist(token: string): Promise<void> {
    this.value = token;

    const { shell } = this.use(Native);
    const session = storedSessionFor(token);
    if (shell) return shell.preferences.set(SESSION_KEY, session);

    const storage = this.use(BrowserStorage);
    let isKept = storage.setItem(SESSION_KEY, session);
    if (!isKept) {
      // Full storage may still hold an older session.
      storage.removeItem(SESSION_KEY);
      isKept = storage.setItem(SESSION_KEY, session);
    }

    const cookies = this.use(Cookies);
    if (isKept) this.#expireCookie();
    else cookies.set(cookies.ownName(SESSION_KEY), session);
  }

  /** Forgets the token and the server's session cookies. In the phone shell every other preference goes too. */
  async clear(): Promise<void> {
    this.value = null;

    this.use(BrowserStorage).removeItem(SESSION_KEY);
    this.#expireCookie();
    this.clearSessionCookies();
    await this.use(Native).shell?.preferences.clear();
  }

  clearSessionCookies(): void {
    const { cookieDomain } = this.use(Configuration);
    const domains = cookieDomain ? [cookieDomain, 'localhost'] : ['localhost'];

    for (const name of SERVER_COOKIES) this.use(Cookies).expire(name, domains);
  }

  /** Makes the server refuse all further requests of this page. Other tabs stay signed in. */
  withdraw(): void {
    this.value = WITHDRAWN;
  }

  get isWithdrawn(): boolean {
    return this.value === WITHDRAWN;
  }

  /** Tells when another tab signs in, signs out (null) or changes user. */
  onChangeElsewhere(listener: (token: string | null) => void): Unsubscribe {
    return this.use(BrowserStorage).outsideChanges.add((key) => {
      if (key !== SESSION_KEY && key !== null) return;

      const token = tokenIn(this.#readFromBrowser());
      if (token !== this.value) listener(token);
    });
  }

  /** A cookie counts only where storage fails, being blocked or full. */
  #readFromBrowser(): string | null {
    const storage = this.use(BrowserStorage);
    const stored = storage.getItem(SESSION_KEY);
    if (stored !== null) return stored;

    const hasRoom = storage.setItem(PROBE, ' '.repeat(PROBE_LENGTH));
    storage.removeItem(PROBE);
    const cookies = this.use(Cookies);
    return hasRoom ? null : cookies.get(cookies.ownName(SESSION_KEY));
  }

  #expireCookie(): void {
    const cookies = this.use(Cookies);
    cookies.expire(cookies.ownName(SESSION_KEY));
  }
}
