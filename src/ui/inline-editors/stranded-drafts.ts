import { errorObjectsOf, isOutage } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, race, waitUntil } from '@core/tasks/waits';
import { isOvertaken } from '@data/store/overtaken';
import { errorSentence } from '@lib/labels/error-sentence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NetworkStatus } from '@platform/network/network-status';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PageUser } from '@session/user/page-user';
import { finish, type Step } from '@ui/forms/step';

/** No response came, or a colleague's change must first be seen: another try may go through. */
export function mayYetPass(failure: unknown): boolean {
  return isOutage(failure) || errorObjectsOf(failure).some(isOvertaken);
}

/** Keeps the autosaves that may yet pass once their field has gone. A notice stands for each; closing it gives up. */
export class StrandedDrafts extends Service {
  readonly keepTask = task(this, function* (label: string, failure: unknown, save: () => Step): Flow {
    if (!(yield* this.waitForAnotherTry(label, failure))) return;

    try {
      yield* finish(save());
    } catch (nextFailure) {
      if (!mayYetPass(nextFailure)) throw nextFailure;
      yield* this.keepTask.perform(label, nextFailure, save);
    }
  });

  /** Returns false when the user gives up. */
  private *waitForAnotherTry(label: string, failure: unknown): Flow<boolean> {
    const network = this.use(NetworkStatus);
    const stopCounting = this.use(UnsavedWork).add();

    let answer: (triesAgain: boolean) => void;
    const answered = new Promise<boolean>((resolve) => (answer = resolve));

    // Only the user decides against a colleague.
    const goesByItself = isOutage(failure);
    const stopListening = this.use(PageUser).returns.add(() => goesByItself && answer(true));

    const details = errorObjectsOf(failure).map(({ detail }) => errorSentence(detail));
    const notice = this.use(FlashMessages).error(details.join('\n'), {
      label: `Not saved: ${label}`,
      sticky: true,
      btnText: 'Try again',
      action: () => answer(true),
      onClose: () => answer(false),
    });

    try {
      const reconnected = goesByItself && network.isOffline ? [waitUntil(() => !network.isOffline)] : [];
      return yield* race([fromPromise(() => answered), ...reconnected]);
    } finally {
      notice.exitMessage();
      stopListening();
      stopCounting();
    }
  }
}
