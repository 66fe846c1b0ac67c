import { lazy } from '@core/reactive/lazy';
import { belongsTo, string, boolean } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Changes a ticket's status when it is saved. There is a subtype for each change. */
export class MaterialTransactionAction extends record(
  'material-transaction-action',
  { comment: string, materialTransaction: belongsTo('material-transaction') },
  { abstract: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ materialTransaction: validates.presence() }));
  }
}

export class MaterialTransactionAcceptance extends record(
  'material-transaction-acceptance',
  { skipNotOverlappingValidation: boolean },
  { extends: MaterialTransactionAction },
) {}

export class MaterialTransactionRejection extends record(
  'material-transaction-rejection',
  {},
  { extends: MaterialTransactionAction },
) {}

export class MaterialTransactionSubmission extends record(
  'material-transaction-submission',
  {},
  { extends: MaterialTransactionAction },
) {}

export class MaterialTransactionInvalidation extends record(
  'material-transaction-invalidation',
  {},
  { extends: MaterialTransactionAction },
) {}

export class MaterialTransactionDenial extends record(
  'material-transaction-denial',
  {},
  { extends: MaterialTransactionAction },
) {}
