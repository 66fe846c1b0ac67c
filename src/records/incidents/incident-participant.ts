import { lazy } from '@core/reactive/lazy';
import { belongsTo, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** A person who was involved in a safety incident. They need no account. */
export class IncidentParticipant extends record('incident-participant', {
  name: string,
  emailAddress: string,
  mobileNumber: string,
  mobileNumberFormatted: string({ readOnly: true }),
  user: belongsTo('user'),
  incident: belongsTo('incident', { polymorphic: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: validates.presence(),
      emailAddress: validates.format({ type: 'email', allowBlank: true }),
    }));
  }
}
