import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { SessionUser } from '@session/user/session-user';
import type { AddressValues } from '@ui/addresses/address-field';

export type CompanyValues = { companyName: string } & AddressValues<'companyAddress'>;

interface Props {
  kind: 'customer' | 'trucker';
  brokerId: string;
}

/**
 * Adds a company to a branch. The company applies, and the branch approves at once. After a refusal, the next try goes on from
 * there, so that no second company is created.
 */
export class OrganizationApplication extends ViewState<Props> {
  @tracked accessor organizationId: string | null = null;

  private application: RecordOf<'customer-application' | 'trucker-application'> | undefined;
  private sentValues: string | undefined;

  /** Returns the id of the new company. */
  *submit(company: CompanyValues): Flow<string> {
    this.organizationId ??= yield* this.approve(yield* this.apply(company));

    return this.organizationId;
  }

  private *apply(company: CompanyValues): Flow<string> {
    const { kind, brokerId } = this.props;
    const values = JSON.stringify(company);

    // If the approval was refused, the corrected values go into the same application.
    if (!this.application || values !== this.sentValues) {
      const { userId } = this.use(SessionUser);
      const application =
        this.application ?? this.use(Store).create(`${kind}-application`, { brokerId, userId });

      this.application = yield* saveValues(application, company, { include: 'broker' });
      this.sentValues = values;
    }

    return this.application.id;
  }

  private *approve(applicationId: string): Flow<string> {
    const store = this.use(Store);

    const id =
      this.props.kind === 'customer'
        ? (yield* saveValues(store.create('customer-application-approval'), {
            customerApplicationId: applicationId,
          })).customerId
        : (yield* saveValues(store.create('trucker-application-approval'), {
            truckerApplicationId: applicationId,
          })).truckerId;

    if (!id) throw refusal(`The approval did not name the new ${this.props.kind}.`);
    return id;
  }
}
