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

/** Every session is shorter than this. */
const PROBE_LENGTH = 4000;

const SERVER_COOKIES = ['ovan_session', 'ovan_session-expiration_time'];

/**
 * The token that proves who is signed in. It is kept between visits: in the phone shell's preferences, or else in the browser.
 */
export class AccessToken extends Service {
  /** The token that requests send. Setting it does not store it: call `persist` for that. */
  @tracked accessor value: string | null = null;

  /** Loads the token of an earlier visit, if there is one. */
  async restore(): Promise<string | null> {
    this.value = await this.readStored();
    return this.value;
  }

  /** Returns the token that a new page would load. */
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
      // The storage is full. Remove the older session, which may make enough room.
      storage.removeItem(SESSION_KEY);
      isKept = storage.setItem(SESSION_KEY, session);
    }

    const cookies = this.use(Cookies);
    if (isKept) this.#expireCookie();
    else cookies.set(cookies.ownName(SESSION_KEY), session);
  }

  /** Removes the token and the server's session cookies. In the phone shell, this also removes all other preferences. */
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

  /** Sets a token that the server refuses, so that this page can send no more requests. Other tabs stay signed in. */
  withdraw(): void {
    this.value = WITHDRAWN;
  }

  get isWithdrawn(): boolean {
    return this.value === WITHDRAWN;
  }

  /** Calls `listener` when another tab signs in, signs out (null) or changes the user. */
  onChangeElsewhere(listener: (token: string | null) => void): Unsubscribe {
    return this.use(BrowserStorage).outsideChanges.add((key) => {
      if (key !== SESSION_KEY && key !== null) return;

      const token = tokenIn(this.#readFromBrowser());
      if (token !== this.value) listener(token);
    });
  }

  /** Reads the session from the storage. If the storage is blocked or full, reads it from the cookie. */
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
