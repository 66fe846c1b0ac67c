import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { Configuration } from '../configuration/configuration';
import { ErrorReports } from '../error-reports/error-reports';
import { Native } from '../shell/native';
import { NativeFileSaver } from '../shell/native-file-saver';
import { sanitizePageTitle } from './sanitize-page-title';

const OPENABLE_ADDRESS = /^(https?:\/\/|mailto:|tel:|sms:)/i;

export function isWebAddress(address: string): boolean {
  return /^https?:\/\//i.test(address);
}

/** The browser's window. In the phone shell, the phone does what a web view cannot do. */
export abstract class Page extends Service {
  @tracked accessor width = 1440;

  /** True if another tab or app is in front, or if the page is closing. A phone may end a hidden page without warning. */
  @tracked accessor isHidden = false;

  /** The whole address of the page. */
  abstract readonly address: string;
  abstract readonly languageTag: string;

  abstract reload(): void;

  /** Fails if the browser does not allow it. */
  abstract copy(text: string): Promise<void>;

  protected abstract openWindow(address: string, target: string): void;
  protected abstract replaceLocation(address: string): void;
  protected abstract saveFile(content: Blob, fileName: string): void;
  protected abstract openPrintDialog(): void;

  /**
   * The address of this screen, for other people. In the phone shell, the page's own address works only on that phone, so
   * this returns the web client's.
   */
  get shareableAddress(): string {
    const { webClientUrl } = this.use(Configuration);
    if (!this.use(Native).isNativeApp || !webClientUrl) return this.address;

    return `${webClientUrl.replace(/\/+$/, '')}/${new URL(this.address).hash}`;
  }

  /** Opens a web, mail or phone address in the window `target`. Returns false for any other address. */
  openOutside(address: string, target = '_blank'): boolean {
    if (!OPENABLE_ADDRESS.test(address)) return false;

    const { shell } = this.use(Native);
    if (shell) shell.launcher.openUrl(address).catch(this.#reportAs('Error opening an outside address'));
    else this.openWindow(address, target);
    return true;
  }

  /** Leaves the client for a web address. Back does not return to the current screen. Returns false for any other address. */
  leaveFor(address: string): boolean {
    if (!isWebAddress(address)) return false;

    this.replaceLocation(address);
    return true;
  }

  /** Downloads a file. On a phone, the file is saved, and a message offers to open it. */
  async download(content: Blob, fileName: string): Promise<void> {
    if (this.use(Native).isNativeApp) await this.use(NativeFileSaver).saveBlob(content, fileName);
    else this.saveFile(content, fileName);
  }

  print(documentTitle = document.title): void {
    const { shell } = this.use(Native);
    if (shell) shell.print(sanitizePageTitle(documentTitle)).catch(this.#reportAs('Error printing'));
    else this.openPrintDialog();
  }

  #reportAs(message: string) {
    return (error: unknown) => this.use(ErrorReports).error(message, error);
  }
}
