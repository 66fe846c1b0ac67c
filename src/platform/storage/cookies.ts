import { Service } from '@core/services/service';

const EXPIRED = 'expires=Thu, 01 Jan 1970 00:00:00 GMT';

/** Reads and writes cookies. This base class keeps them in memory. `DocumentCookies` uses the browser's. */
export class Cookies extends Service {
  readonly #pairs = new Map<string, string>();

  /** Returns a name for a cookie that no other host can set, not even one of the same domain. Works only with https. */
  ownName(name: string): string {
    return name;
  }

  get(name: string): string | null {
    const pair = this.readPairs().find((candidate) => candidate.startsWith(`${name}=`));
    try {
      return pair === undefined ? null : decodeURIComponent(pair.slice(name.length + 1));
    } catch {
      return null;
    }
  }

  set(name: string, value: string): void {
    this.write(`${name}=${encodeURIComponent(value)}; path=/; samesite=strict`);
  }

  /** Removes a cookie. That works only with the domain and path with which the cookie was set, so this tries all of them. */
  expire(name: string, domains: readonly string[] = []): void {
    if (!this.readPairs().some((pair) => pair.startsWith(`${name}=`))) return;

    for (const domain of domains) this.write(`${name}=; domain=${domain}; path=/; ${EXPIRED}`);
    this.write(`${name}=; path=/; ${EXPIRED}`);
    this.write(`${name}=; ${EXPIRED}`);
  }

  protected readPairs(): string[] {
    return [...this.#pairs.values()];
  }

  protected write(cookie: string): void {
    const [pair = ''] = cookie.split(';');
    const [name = ''] = pair.split('=');

    if (cookie.endsWith(EXPIRED)) this.#pairs.delete(name);
    else this.#pairs.set(name, pair);
  }
}

export class DocumentCookies extends Cookies {
  override ownName(name: string): string {
    return location.protocol === 'https:' ? `__Host-${name}` : name;
  }

  protected override readPairs(): string[] {
    return document.cookie.split(/;\s*/);
  }

  protected override write(cookie: string): void {
    document.cookie = location.protocol === 'https:' ? `${cookie}; secure` : cookie;
  }
}
