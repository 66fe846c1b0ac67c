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

/** The window around the application. Inside the phone shell, what a web view cannot do goes to the shell. */
export abstract class Page extends Service {
  @tracked accessor width = 1440;
  @tracked accessor height = 900;

  /** Another tab or app is in front, or the page is closing. A phone may drop a hidden page without warning. */
  @tracked accessor isHidden = false;

  /** The whole address in the address bar. */
  abstract readonly address: string;
  abstract readonly languageTag: string;

  abstract reload(): void;

  /** Rejects when the clipboard refuses. */
  abstract copy(text: string): Promise<void>;

  protected abstract openWindow(address: string, target: string): void;
  protected abstract replaceLocation(address: string): void;
  protected abstract saveFile(content: Blob, fileName: string): void;
  protected abstract openPrintDialog(): void;

  /** An address of the current screen that others can open. The phone shell's own leads nowhere outside it. */
  get shareableAddress(): string {
    const { webClientUrl } = this.use(Configuration);
    if (!this.use(Native).isNativeApp || !webClientUrl) return this.address;

    return `${webClientUrl.replace(/\/+$/, '')}/${new URL(this.address).hash}`;
  }

  /** Opens a web, mail or phone address in the window named `target`. Returns false for any other kind. */
  openOutside(address: string, target = '_blank'): boolean {
    if (!OPENABLE_ADDRESS.test(address)) return false;

    const { shell } = this.use(Native);
    if (shell) shell.launcher.openUrl(address).catch(this.#reportAs('Error opening an outside address'));
    else this.openWindow(address, target);
    return true;
  }

  /** Leaves the client for a web address, with no way Back to the current one. Returns false for any other kind. */
  leaveFor(address: string): boolean {
    if (!isWebAddress(address)) return false;

    this.replaceLocation(address);
    return true;
  }

  /** Hands a file to the user: as a download, or saved on the phone with a notice that offers to open it. */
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
