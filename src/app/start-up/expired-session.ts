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

/** The notice for users who cannot enter a code on this page, or to whom none can be sent. */
const QUESTION = {
  title: 'Log in again now?',
  message: 'What you have not saved will be lost. Go back to copy it first.',
  confirmLabel: 'Login Again',
  cancelLabel: 'Go back',
};

/** Checks that the form's code can be loaded. After a release it may be missing, and drawing the form would break the page. */
const isFormAtHand = () =>
  import('./sign-in-again').then(
    () => true,
    () => false,
  );

/** Tells users at work that their session has expired, and offers a new sign-in. */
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
    // During a masquerade, `SessionUser` is not the person who signed in.
    if (isMasquerading) return this.#usedContactMethod;

    // While names are masked, the user's address is made up, and would receive no code.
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

    // If the token is refused before its user has loaded, `Session` shows a notice itself.
    if (!this.use(SessionUser).user || this.use(Session).logoutTask.isRunning) return;

    // Another tab is changing the user right now. Wait until it is done.
    if (this.use(PageUser).isSwitchingElsewhere) return;

    this.#notice = flashMessages.error('Your session has ended.', {
      sticky: true,
      btnText: 'Login Again',
      action: this.loginAgainTask.start,
    });
  }
}
