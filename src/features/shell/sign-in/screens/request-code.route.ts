import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { capturedErrors } from '@core/tasks/captured-errors';
import { task } from '@core/tasks/task';
import { Configuration } from '@platform/configuration/configuration';
import { LoginCodes } from '../login-codes';

/** Serves `#/login`, and `#/login/dale@example.com`, whose address fills the field. */
export class RequestCodeRoute extends Route {
  @tracked accessor contactMethod = '';

  readonly submitTask = task(this, { policy: 'drop', captureErrors: true }, function* () {
    const { id, isPhoneNumber } = yield* this.use(LoginCodes).request(this.contactMethod.trim());
    this.transitionTo('login.code-sent', {
      query: { 'login-code': id, isPhoneNumber, 'redemption-code': null },
    });
  });

  override setup(): void {
    const remembered =
      this.use(Configuration).environment === 'test' ? '' : this.use(LoginCodes).lastContactMethod;
    this.contactMethod = this.params.contact_method ?? remembered;
  }

  override deactivate(): void {
    capturedErrors(this).set([]);
  }
}
