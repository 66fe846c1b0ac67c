import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { Masking } from '@data/masking/masking';
import { RequestTracker } from '@data/server/request-tracker';
import { LoginCodes } from '@features/shell/sign-in/login-codes';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { withCountryPrefix } from '@records/users/contact-methods';
import { PageUser } from '@session/user/page-user';
import { Session } from '@session/user/session';
import { SessionUser } from '@session/user/session-user';
import { Confirm } from '@ui/overlays/confirm';
import { when } from 'mobx';

/** For a user to whom no code can be sent, or who cannot enter one on this page. */
const QUESTION = {
  title: 'Log in again now?',
  message: 'What you have not saved will be lost. Go back to copy it first.',
  confirmLabel: 'Login Again',
  cancelLabel: 'Go back',
};

/** The page may be older than the last release, which took the form's code away. Drawing it then would take the page too. */
const isFormAtHand = () =>
  import('./sign-in-again').then(
    () => true,
    () => false,
  );

/** Offers a new sign-in, in one notice, when the server stops taking the token of somebody who is at work. */
export class ExpiredSession extends Service {
  /**
   * The address or number for a new login code. If it is set, the page asks for the code without leaving, because it has unsaved
   * work.
   */
  @tracked accessor contactMethod: string | null = null;

  #notice: Flash | undefined;

  /** The address or number with which this page's user signed in. Another user of this browser may ask for a code later. */
  #usedContactMethod = '';

  private readonly loginAgainTask = task(this, { policy: 'drop' }, function* (): Flow {
    const contactMethod = this.#contactMethod();

    if (this.use(UnsavedWork).isEmpty) this.use(Session).loginAgain();
    else if (contactMethod && (yield* fromPromise(isFormAtHand))) this.contactMethod = contactMethod;
    else if (yield* this.use(Confirm).ask(QUESTION)) this.use(Session).loginAgain();
    else this.#offer();
  });

  readonly giveUp = (): void => {
    this.contactMethod = null;
    this.#offer();
  };

  start(): void {
    const sessionUser = this.use(SessionUser);
    const remember = () => (this.#usedContactMethod = this.use(LoginCodes).lastContactMethod);

    this.onDestroy(when(() => !!sessionUser.user, remember));
    this.onDestroy(this.use(RequestTracker).tokenRefusals.add(() => this.#offer()));
    this.onDestroy(this.use(PageUser).returns.add(() => this.#withdraw()));
  }

  #withdraw(): void {
    this.contactMethod = null;
    this.#notice?.exitMessage();
  }

  #contactMethod(): string | null | undefined {
    const { user, isMasquerading } = this.use(SessionUser);
    // During a masquerade the user is not who signed in.
    if (isMasquerading) return this.#usedContactMethod;

    // No code reaches a made-up address.
    const masking = this.use(Masking);
    const emailAddress = masking.unMock(user?.emailAddress);
    const mobileNumber = masking.unMock(user?.mobileNumber);
    const hasUsedPhone = withCountryPrefix(this.#usedContactMethod) === withCountryPrefix(mobileNumber);

    return (hasUsedPhone && mobileNumber) || emailAddress || mobileNumber;
  }

  #offer(): void {
    const flashMessages = this.use(FlashMessages);
    const isOffered = !!this.#notice && flashMessages.queue.includes(this.#notice);

    // Until the user has entered the new code, the server refuses all requests of the page. One notice is enough.
    if (isOffered || this.contactMethod) return;

    // `Session` itself tells of a token that is refused before its user has loaded.
    if (!this.use(SessionUser).user || this.use(Session).logoutTask.isRunning) return;

    // Another tab is about to say whose the token is.
    if (this.use(PageUser).isSwitchingElsewhere) return;

    this.#notice = flashMessages.error('Your session has ended.', {
      sticky: true,
      btnText: 'Login Again',
      action: this.loginAgainTask.start,
    });
  }
}
