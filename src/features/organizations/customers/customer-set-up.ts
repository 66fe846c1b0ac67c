import { ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isPresent, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { RateCopies } from '@records/rates/rate-copies';

export interface NewCustomerRecords {
  branch: RecordOf<'broker'>;
  /** The customer's entry in the branch's accounting. It is saved only if the user has typed a number for it. */
  ledgerEntry: RecordOf<'broker-customer'>;
}

/** Saves the parts of a new customer that its application cannot hold, once the customer exists. */
export class CustomerSetUp extends ViewState<NewCustomerRecords> {
  @tracked accessor canManageCrewRequirements = false;
  @tracked accessor skipExternalIdCheck = false;
  @tracked accessor rateAgreementTemplate = this.props.branch.defaultCustomerRateAgreementTemplate;

  /** Fails if another customer has the accounting number, unless the user has ticked "Use this number anyway". */
  *checkExternalId(): Flow {
    const { validations } = this.props.ledgerEntry;
    if (this.skipExternalIdCheck || (yield* validations.validate())) return;

    throw new ServerError(validations.messages.map((detail) => ({ detail })));
  }

  /** Saves everything for the customer. After a refusal, call it again: the step that must not run twice comes last. */
  *applyTo(customerId: string, accountingNumber: Maybe<string>): Flow {
    const { branch, ledgerEntry } = this.props;
    const { canManageCrewRequirements, rateAgreementTemplate } = this;
    const store = this.use(Store);
    const customer = yield* store.find('customer', customerId, { reload: true });

    if (customer.canManageCrewRequirements !== canManageCrewRequirements)
      yield* saveValues(customer, { canManageCrewRequirements });

    if (ledgerEntry.isDestroyed) {
      // The form has dropped its unsaved entry, because the user has left. This makes a new one.
      if (isPresent(accountingNumber))
        yield* saveValues(store.create('broker-customer', { organization: branch }), {
          externalAccountingBrokerCustomerId: accountingNumber,
          partner: customer,
        });
    } else if (isPresent(accountingNumber) || !ledgerEntry.isNew) {
      ledgerEntry.partner = customer;
      yield* ledgerEntry.save();
    }

    if (rateAgreementTemplate) {
      const copier = store.create('rate-agreement-copier', { broker: branch, targetOrganization: customer });
      yield* saveValues(copier, { rateAgreementTemplate });
      this.use(RateCopies).followTask.start([copier]);
      // Until the server has made the copy, the customer's page lists no agreement. Without this notice, the user might add another.
      this.use(FlashMessages).success('The rate agreement is being copied.');
    }
  }
}
