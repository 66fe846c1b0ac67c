import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { lookUp } from '@lib/values/objects';

const ACTION_TYPES = {
  accepted: 'tender-acceptance',
  offered: 'tender-offer',
  rejected: 'tender-rejection',
  cancelled: 'tender-cancellation',
  returned: 'tender-return',
} as const;

export function getTenderActionModelNameFromNewStatus(status: string) {
  return lookUp(ACTION_TYPES, status);
}

/** Saving one changes the status of its tender. */
export class TenderAction extends record(
  'tender-action',
  {
    comment: string,
    skipCertificationValidation: boolean({ default: false }),
    tender: belongsTo('tender', { polymorphic: true }),
  },
  { abstract: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      tender: validates.presence(),
      comment: this.requiresComment && validates.presence(),
    }));
  }

  get requiresComment(): boolean {
    return false;
  }

  /** The includes for the save. With them, the response also has the tender's status history. */
  get statusChangeIncludes() {
    return ['tender', 'tender.tender-status-changes', 'tender.tender-status-changes.changed-by'];
  }
}
