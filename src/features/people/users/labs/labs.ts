import { tracked } from '@core/reactive/tracked';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { CarefulLogout } from '@features/shell/sign-in/careful-logout';
import { Configuration } from '@platform/configuration/configuration';
import { Page } from '@platform/page/page';
import { UiStorage } from '@platform/storage/ui-storage';
import { SessionUser } from '@session/user/session-user';
import { Confirm } from '@ui/overlays/confirm';

/** The tools of the Labs page. */
export class Labs extends ViewState {
  @tracked accessor mockDataText = '';
  @tracked accessor isValidMockJSON = true;

  private stagedMockData: unknown;

  readonly resetAuthTokenTask = task(this, { policy: 'drop' }, function* (userId: string) {
    const isConfirmed = yield* this.use(Confirm).ask({
      title: 'Reset the auth token?',
      message: 'The user is signed out on every device.',
      confirmLabel: 'Reset',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    const isSaved = yield* trySave(
      this.use(Store).create('user-auth-token-reset', { userId }),
      {},
      { successMessage: 'Auth token reset' },
    );
    if (isSaved && userId === this.use(SessionUser).userId) this.use(CarefulLogout).logoutTask.start();
  });

  /** Opens a console in a new window. The address has no token, because the consoles have their own sign-in. */
  openConsole(path: string): void {
    const page = this.use(Page);

    page.openOutside(new URL(`${this.use(Configuration).host}${path}`, page.shareableAddress).href);
  }

  readonly validateMockData = (text: string): void => {
    this.mockDataText = text;

    try {
      this.stagedMockData = JSON.parse(text);
      this.isValidMockJSON = true;
    } catch {
      this.stagedMockData = undefined;
      this.isValidMockJSON = false;
    }
  };

  readonly setMockData = (): void => {
    if (this.stagedMockData == null) {
      this.isValidMockJSON = false;
      return;
    }

    this.use(UiStorage).set('mockData', this.stagedMockData);
    this.use(Page).reload();
  };
}
