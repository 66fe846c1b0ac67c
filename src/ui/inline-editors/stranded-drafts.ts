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

/** Returns whether another try may succeed. It may if no response came, or if the user must first see a colleague's change. */
export function mayYetPass(failure: unknown): boolean {
  return isOutage(failure) || errorObjectsOf(failure).some(isOvertaken);
}

interface StrandedField {
  /** The record of the value. Undefined if the field does not name it. */
  readonly subject: unknown;
  readonly label: string;
}

/**
 * Keeps values that could not be saved yet after their field has closed. A notice shows for each. If the user closes the notice,
 * the value is dropped.
 */
export class StrandedDrafts extends Service {
  readonly keepTask = task(this, function* (field: StrandedField, failure: unknown, save: () => Step): Flow {
    if (!(yield* this.waitForAnotherTry(field.label, failure))) return;

    try {
      yield* finish(save());
    } catch (nextFailure) {
      if (!mayYetPass(nextFailure)) throw nextFailure;
      yield* this.keepTask.perform(field, nextFailure, save);
    }
  });

  /** Call this when a newer value of the field was saved. Otherwise, "Try again" would put the older one in its place. */
  drop({ subject, label }: StrandedField): void {
    for (const run of this.keepTask.runs) {
      const [older] = run.args;
      if (subject && older.subject === subject && older.label === label) run.cancel();
    }
  }

  /** Returns false when the user gives up. */
  private *waitForAnotherTry(label: string, failure: unknown): Flow<boolean> {
    const network = this.use(NetworkStatus);
    const stopCounting = this.use(UnsavedWork).add();

    let answer: (triesAgain: boolean) => void;
    const answered = new Promise<boolean>((resolve) => (answer = resolve));

    // Without a response, the value is sent again by itself. But only the user may replace a colleague's value.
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
