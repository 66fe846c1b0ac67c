import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { Clock } from '../clock/clock';
import { Configuration, type NewVersionSettings } from '../configuration/configuration';
import { Internet } from '../network/internet';
import { Page } from '../page/page';

const DEFAULT_INTERVAL = 60_000;

// A hotel's login page, or a server that answers every address with a page, must not count as a version.
const VERSION = /^[\w.+-]{1,64}$/;
const SCRIPT_OR_STYLE = /^[\w./-]+\.(js|css)$/gm;

/** Checks regularly whether a newer client was published. */
export class NewVersion extends Service {
  @tracked accessor latestVersion: string | null = null;
  @tracked accessor ignoredVersions: readonly string[] = [];
  #timer?: ReturnType<typeof setTimeout>;

  get isNewVersionAvailable(): boolean {
    const { newVersion, APP } = this.use(Configuration);
    const latest = this.latestVersion;

    return (
      latest !== null &&
      !this.ignoredVersions.includes(latest) &&
      latest !== (newVersion?.currentVersion ?? APP.version)
    );
  }

  start(): void {
    const settings = this.use(Configuration).newVersion;
    if (settings) this.#checkAfter(settings.firstCheckInterval ?? 0, settings);
  }

  /** Loads the first files of the newer client into the browser's cache, so that a reload is quick. */
  async fetchAhead(signal?: AbortSignal): Promise<void> {
    const settings = this.use(Configuration).newVersion;
    if (!settings?.startFileName) return;

    const list = await this.#read(settings.startFileName, { signal, cache: 'no-cache' });
    // Load one file after another with low priority, so that the user's own requests go first.
    for (const [file] of list.matchAll(SCRIPT_OR_STYLE)) await this.#read(file, { signal, priority: 'low' });
  }

  override destroy(): void {
    clearTimeout(this.#timer);
    super.destroy();
  }

  #checkAfter(delay: number, settings: NewVersionSettings): void {
    clearTimeout(this.#timer);

    this.#timer = setTimeout(() => {
      this.#checkAfter(settings.updateInterval ?? DEFAULT_INTERVAL, settings);
      // The device is probably offline. Wait for the next check.
      this.#readVersionFile(settings.versionFileName).catch(() => {});
    }, delay);
  }

  async #readVersionFile(name: string): Promise<void> {
    const version = (await this.#read(`${name}?_=${this.use(Clock).now().getTime()}`)).trim();
    if (VERSION.test(version)) this.latestVersion = version;
  }

  /** Reads a file from the folder of the host page. */
  async #read(name: string, init?: RequestInit): Promise<string> {
    const response = await this.use(Internet).fetch(new URL(name, this.use(Page).address).href, init);
    if (!response.ok) throw new Error(`${name} came with status ${response.status}`);

    return response.text();
  }
}
