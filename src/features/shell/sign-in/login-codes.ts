import { errorObjectsOf } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { Configuration } from '@platform/configuration/configuration';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { Device } from '@platform/shell/device';
import { UiStorage } from '@platform/storage/ui-storage';

/** Asks for login codes and redeems them. Each step fails with an error whose message is for the user. */
export class LoginCodes extends Service {
  /** The address or number to which this browser last had a code sent. */
  get lastContactMethod(): string {
    return this.use(UiStorage).get<string>('loginContactMethod') ?? '';
  }

  *request(contactMethod: string): Flow<RecordOf<'login-code-request'>> {
    const request = this.use(Store).create('login-code-request', {
      contactMethod,
      deviceId: this.use(Device).id,
    });

    if (!(yield* request.validations.validate())) {
      request.rollback();
      throw new Error('Please enter registered email or phone to continue');
    }

    try {
      yield* saveValues(request);
    } catch (failure) {
      this.use(ErrorReports).error(
        `Error requesting login code for contactmethod: ${contactMethod}`,
        failure,
      );
      throw new Error(
        `There was an error making your login code request. You may be offline or have ${this.#domain} blocked.  Please try again or contact support.`,
        { cause: failure },
      );
    }

    if (request.result === 'not_sent') throw new Error("There isn't a user with that contact method");
    if (request.result !== 'sent') {
      throw new Error(
        'There was an unexpected response to your login request. Please try again or contact support.',
      );
    }

    this.use(UiStorage).set('loginContactMethod', contactMethod);
    return request;
  }

  /** Returns the access token. */
  *redeem(code: string): Flow<string | null | undefined> {
    const redemption = this.use(Store).create('login-code-redemption', {
      code,
      deviceId: this.use(Device).id,
    });

    try {
      if (!(yield* redemption.validations.validate())) throw new Error('Code must be 4-6 digits');

      return (yield* redemption.save()).authToken;
    } catch (failure) {
      const errors = errorObjectsOf(failure);
      const isWrongCode = errors.some(({ status }) => status === '422');
      throw new Error(
        isWrongCode ? "That code didn't work. Check it, or ask for a new one." : errors[0]?.detail,
        { cause: failure },
      );
    } finally {
      // The store must keep neither the code nor the token.
      redemption.unloadRecord();
    }
  }

  get #domain(): string {
    const { shortLinks, host } = this.use(Configuration);
    return shortLinks?.domain ?? new URL(host, location.href).hostname;
  }
}
