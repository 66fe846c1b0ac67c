import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

/** Changes a time card's status when it is saved. There is a subtype for each change. Reload the card afterwards. */
export class TimeCardAction extends record(
  'time-card-action',
  {
    comment: string,
    skipQuantityValidation: boolean({ default: false }),
    timeCard: belongsTo('time-card'),
  },
  { abstract: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ timeCard: validates.presence() }));
  }
}

export class TimeCardApproval extends record(
  'time-card-approval',
  {
    /** If true, missing rates get a price of zero. Otherwise, the server would refuse the approval. */
    createZeroPpuMissingRates: boolean({ default: false }),
  },
  { extends: TimeCardAction },
) {}

export class TimeCardUnapproval extends record('time-card-unapproval', {}, { extends: TimeCardAction }) {}

export class TimeCardRejection extends record('time-card-rejection', {}, { extends: TimeCardAction }) {}

export class TimeCardSubmission extends record('time-card-submission', {}, { extends: TimeCardAction }) {}

export class TimeCardUnsubmission extends record('time-card-unsubmission', {}, { extends: TimeCardAction }) {}

const ACTION_TYPES = {
  approved: 'time-card-approval',
  unapproved: 'time-card-unapproval',
  rejected: 'time-card-rejection',
  submitted: 'time-card-submission',
  unsubmitted: 'time-card-unsubmission',
} as const;

export function getTimeCardActionModelNameFromNewStatus(status: Maybe<string>) {
  return lookUp(ACTION_TYPES, status);
}
