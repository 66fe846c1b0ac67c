import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { Clock } from '../clock/clock';
import { Configuration, type NewVersionSettings } from '../configuration/configuration';
import { Internet } from '../network/internet';
import { Page } from '../page/page';

const DEFAULT_INTERVAL = 60_000;

// A captive portal or a catch-all route answers with a page, which must not pass for a version.
const VERSION = /^[\w.+-]{1,64}$/;

/** Watches the version file beside the host page for a newer client. */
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

  override destroy(): void {
    clearTimeout(this.#timer);
    super.destroy();
  }

  #checkAfter(delay: number, settings: NewVersionSettings): void {
    clearTimeout(this.#timer);

    this.#timer = setTimeout(() => {
      this.#checkAfter(settings.updateInterval ?? DEFAULT_INTERVAL, settings);
      // Offline, most likely; the next check will tell.
      this.#readVersionFile(settings.versionFileName).catch(() => {});
    }, delay);
  }

  async #readVersionFile(name: string): Promise<void> {
    const address = new URL(name, this.use(Page).address);
    address.searchParams.set('_', String(this.use(Clock).now().getTime()));

    const response = await this.use(Internet).fetch(address.href);
    const version = (await response.text()).trim();
    if (response.ok && VERSION.test(version)) this.latestVersion = version;
  }
}
