import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { RequestTracker } from '@data/server/request-tracker';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Session } from '@session/user/session';
import { SessionUser } from '@session/user/session-user';
import { Confirm } from '@ui/overlays/confirm';

/** A masquerade cannot be taken up again by a code. */
const QUESTION = {
  title: 'Log in again now?',
  message: 'What you have not saved will be lost. Go back to copy it first.',
  confirmLabel: 'Login Again',
  cancelLabel: 'Go back',
};

/** Offers a new sign-in, in one notice, when the server stops taking the token of somebody who is at work. */
export class ExpiredSession extends Service {
  /** Whom to ask for a new login code over the open page, because something on it is unsaved. */
  @tracked accessor emailAddress: string | null = null;

  #notice: Flash | undefined;

  private readonly loginAgainTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { user, isMasquerading } = this.use(SessionUser);

    if (this.use(UnsavedWork).isEmpty) this.use(Session).loginAgain();
    else if (user?.emailAddress && !isMasquerading) this.emailAddress = user.emailAddress;
    else if (yield* this.use(Confirm).ask(QUESTION)) this.use(Session).loginAgain();
    else this.#offer();
  });

  readonly finish = (isSignedIn: boolean): void => {
    this.emailAddress = null;
    if (!isSignedIn) this.#offer();
  };

  start(): void {
    this.onDestroy(this.use(RequestTracker).tokenRefusals.add(() => this.#offer()));
  }

  #offer(): void {
    const flashMessages = this.use(FlashMessages);
    const isOffered = !!this.#notice && flashMessages.queue.includes(this.#notice);

    // `Session` itself tells of a token that is refused before its user has loaded.
    if (isOffered || !this.use(SessionUser).user || this.use(Session).logoutTask.isRunning) return;

    this.#notice = flashMessages.error('Your session has ended.', {
      sticky: true,
      btnText: 'Login Again',
      action: this.loginAgainTask.start,
    });
  }
}
