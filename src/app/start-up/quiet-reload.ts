import { Service } from '@core/services/service';
import { Server } from '@data/server/server';
import { NetworkStatus } from '@platform/network/network-status';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';

/** A reload that nobody has asked for, and by which nothing is lost. */
export class QuietReload extends Service {
  // Made at once, since it knows only of the changes that it has heard.
  private readonly network = this.use(NetworkStatus);

  /** In the midst of a screen, where what is being read may be a long export. */
  tryBetweenReads(): boolean {
    return !this.use(Server).isReading && this.try();
  }

  /** Returns whether it did. */
  try(): boolean {
    const isSafe = this.use(UnsavedWork).isEmpty && !this.network.isOffline;
    if (isSafe) this.use(Page).reload();

    return isSafe;
  }
}
