import { Service } from '@core/services/service';
import { ErrorReports } from '../error-reports/error-reports';
import { FlashMessages } from '../flash/flash-messages';
import { Native } from './native';
import type { PhoneShell } from './phone-shell';

const NOTICE_TIMEOUT = 10_000;

class DownloadsCopyError extends Error {}

/** Saves files on the phone, because the phone shell cannot download them. They go to Documents (iOS) or Downloads (Android). */
export class NativeFileSaver extends Service {
  /** Saves the file, and tells the user whether it has worked. */
  async saveBlob(content: Blob, fileName: string): Promise<void> {
    try {
      const uri = await this.saveFile(content, fileName);
      const message = this.use(Native).isIOS ? 'File saved to Documents.' : 'File saved to Downloads.';

      this.use(FlashMessages).success(message, {
        timeout: NOTICE_TIMEOUT,
        btnText: 'Click to Open',
        action: () => this.#open(uri),
      });
    } catch (failure) {
      const reports = this.use(ErrorReports);
      if (failure instanceof DownloadsCopyError) reports.error(failure.message, failure.cause);
      else reports.error(`Problem saving file - ${codeOf(failure)}`);

      this.use(FlashMessages).error('Problem saving file');
    }
  }

  /** Returns the address of the saved file. */
  async saveFile(content: Blob, fileName: string): Promise<string> {
    const dataUrl = await readAsDataUrl(content);
    // The name may contain a title that a user has typed. It must not choose another folder. Android refuses some characters, as
    // in "Ridge Road | 26-102", and others would break the file's address.
    const path = fileName.replaceAll(/[/\\:"*<>?|#%]/g, '-');
    if (this.use(Native).isIOS) return this.#files.write(path, dataUrl, 'documents');

    const cachedUri = await this.#files.write(path, dataUrl, 'cache');
    try {
      return await this.#files.copyToDownloads(decodeURIComponent(cachedUri));
    } catch (cause) {
      throw new DownloadsCopyError('error saving to downloads: ', { cause });
    }
  }

  get #files(): PhoneShell['files'] {
    const { shell } = this.use(Native);
    if (!shell) throw new Error('Files can be saved this way only inside the phone shell');
    return shell.files;
  }

  async #open(uri: string): Promise<void> {
    try {
      await this.#files.open(uri);
    } catch {
      this.use(FlashMessages).error('No app on this phone could open the file.');
    }
  }
}

function codeOf(failure: unknown): string {
  const hasCode = typeof failure === 'object' && failure !== null && 'code' in failure && failure.code;
  return String(hasCode ? failure.code : failure);
}

function readAsDataUrl(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.addEventListener('load', () => resolve(reader.result as string));
    reader.addEventListener('error', () => reject(reader.error));
    reader.readAsDataURL(content);
  });
}
