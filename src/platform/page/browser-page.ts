import type { App } from '@core/services/app';
import { listen } from '../events/listen';
import { Page } from './page';
import { UnsavedWork } from './unsaved-work';

// Browsers read the content of a download some time after the click, so keep it for a minute.
const DOWNLOAD_LIFETIME = 60_000;

export class BrowserPage extends Page {
  constructor(app: App) {
    super(app);
    this.width = window.innerWidth;
    listen(this, 'resize', () => (this.width = window.innerWidth));
    listen(this, 'visibilitychange', () => (this.isHidden = document.hidden), { capture: true });
    listen(this, 'beforeunload', (event) => this.use(UnsavedWork).isEmpty || event.preventDefault());
  }

  get address(): string {
    return location.href;
  }

  get languageTag(): string {
    return navigator.language;
  }

  reload(): void {
    location.reload();
  }

  async copy(text: string): Promise<void> {
    await navigator.clipboard.writeText(text);
  }

  protected openWindow(address: string, target: string): void {
    // With "noopener", the browser would open a new window each time, even if `target` names one.
    window.open(address, target, target === '_blank' ? 'noopener' : '');
  }

  protected replaceLocation(address: string): void {
    location.replace(address);
  }

  protected saveFile(content: Blob, fileName: string): void {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(content);
    link.download = fileName;
    link.click();

    setTimeout(() => URL.revokeObjectURL(link.href), DOWNLOAD_LIFETIME);
  }

  protected openPrintDialog(): void {
    window.print();
  }
}
