import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { capturedErrors } from '@core/tasks/captured-errors';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Session } from '@session/user/session';
import { LoginCodes } from '../login-codes';

class CodeSentScreen extends Screen {
  @queryParam({ as: 'login-code' }) accessor requestId = '';
  @queryParam({ as: 'redemption-code', refreshModel: true }) accessor redemptionCode = '';
  @queryParam() accessor isPhoneNumber = false;
}

export class CodeSentRoute extends Route {
  override screen = this.screenState(CodeSentScreen);

  @tracked accessor code = '';

  readonly submitTask = task(this, { policy: 'drop', captureErrors: true }, function* () {
    const token = yield* this.use(LoginCodes).redeem(this.code.replaceAll(/\s/g, ''));

    // Signing in takes the user away from this route, which ends the route's tasks.
    yield* this.use(Session).authenticateTask.performUnlinked(token);
  });

  readonly resendTask = task(this, { policy: 'drop', captureErrors: true }, function* () {
    yield* this.use(LoginCodes).request(this.contactMethod);

    this.code = '';
    this.use(FlashMessages).success('A new code is on its way.');
  });

  /** After a reload of the page, the request is lost. Then this is the address that last had a code sent. */
  get contactMethod(): string {
    const request = this.use(Store).peek('login-code-request', this.screen.requestId);
    return request?.contactMethod ?? this.use(LoginCodes).lastContactMethod;
  }

  override setup(): void {
    this.code = this.screen.redemptionCode;
  }

  override deactivate(): void {
    this.code = '';
    capturedErrors(this).set([]);
  }
}
