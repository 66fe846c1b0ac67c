import { Service } from '@core/services/service';

const EXPIRED = 'expires=Thu, 01 Jan 1970 00:00:00 GMT';

/** The page's cookies. This base keeps them in memory; `DocumentCookies` uses the browser's. */
export class Cookies extends Service {
  readonly #pairs = new Map<string, string>();

  /** The name for a cookie that no other host may set, not even one of the same domain. Only https knows such cookies. */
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

  /** A cookie expires only when it is written with the domain and path that it was set with, so each is tried. */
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
