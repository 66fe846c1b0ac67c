import { errorObjectsOf, isOutage, ServerError } from '@core/errors/server-error';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { ErrorReports } from '@platform/error-reports/error-reports';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NetworkStatus } from '@platform/network/network-status';

/** Tells the user and the developers about failures that no other code handles. */
export class ShownFailureReporter extends FailureReporter {
  private readonly gaps = new Set<{ retry: () => void }>();
  private gapNotice: Flash | undefined;
  private readonly toldOutages = new Set<string>();

  override report(failure: unknown, label?: string): void {
    const message =
      failure instanceof ServerError ? failure.message : 'Something went wrong. Please try again.';
    const flashMessages = this.use(FlashMessages);

    // A lost connection fails many requests at once, so the same message shows once. A failure with a label always shows.
    if (label || !flashMessages.queue.some((flash) => flash.message === message))
      flashMessages.error(message, { label });
    this.reportShown(failure);
  }

  override reportShown(failure: unknown): void {
    const detail = errorObjectsOf(failure)[0]?.detail ?? 'Unexpected failure';
    // During an outage, every open page tries again each minute. Report the outage only once.
    if (isOutage(failure) && this.toldOutages.has(detail)) return;

    if (isOutage(failure)) this.toldOutages.add(detail);
    this.use(ErrorReports).error(detail, failure);
  }

  /**
   * Shows one notice for all the gaps in the page, and removes it when the last gap is filled. If the network is down, the banner
   * says so already. Then there is no notice, and the loads are tried again when the network returns.
   */
  override reportGap(failure: ServerError, retry: () => void): () => void {
    const network = this.use(NetworkStatus);
    if (network.isOffline && isOutage(failure)) return network.runOnNetworkReconnect(retry);

    const gap = { retry };
    this.gaps.add(gap);
    this.showGapNotice(failure);

    return () => {
      this.gaps.delete(gap);
      if (this.gaps.size === 0) this.gapNotice?.exitMessage();
    };
  }

  private showGapNotice({ message }: ServerError): void {
    const flashMessages = this.use(FlashMessages);
    if (this.gapNotice && flashMessages.queue.includes(this.gapNotice)) return;

    this.gapNotice = flashMessages.error(message, {
      label: 'Part of this page could not be loaded',
      sticky: true,
      btnText: 'Try again',
      action: () => this.gaps.forEach(({ retry }) => retry()),
    });
  }
}
