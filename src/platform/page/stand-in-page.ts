import { Page } from './page';

/** Only remembers the calls, so that a test can read them. */
export class StandInPage extends Page {
  address = 'https://client.test/';
  languageTag = 'en-US';

  reloadCount = 0;
  printCount = 0;
  clipboard = '';
  readonly opened: { address: string; target: string }[] = [];
  readonly downloads: { content: Blob; fileName: string }[] = [];

  reload(): void {
    this.reloadCount += 1;
  }

  async copy(text: string): Promise<void> {
    this.clipboard = text;
  }

  protected openWindow(address: string, target: string): void {
    this.opened.push({ address, target });
  }

  protected replaceLocation(address: string): void {
    this.address = address;
  }

  protected saveFile(content: Blob, fileName: string): void {
    this.downloads.push({ content, fileName });
  }

  protected openPrintDialog(): void {
    this.printCount += 1;
  }
}
