import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, json, string, transformed } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { checkSomeTimeChanges } from '../validators/time-card-rules';
import { asTimeChanges, TimeChangesAttributes } from './time-changes-attributes';

/** Saving one asks the server to change the times of a time card, and stores the reason. */
export class TimeCardTimeChange extends record('time-card-time-change', {
  timeChangesAttributes: transformed(asTimeChanges, { default: () => new TimeChangesAttributes() }),
  comment: string,
  skipTimeCardNotEditable: boolean({ default: false, sent: 'whileOn' }),
  skipQuantityValidation: boolean({ default: false, sent: 'whileOn' }),
  timeCard: belongsTo('time-card'),

  isProcessed: boolean({ readOnly: true }),
  timeChangesDetails: json({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      timeChangesAttributes: validates.inline(() => checkSomeTimeChanges(this)),
      comment: validates.presence(),
    }));
  }

  get hasSomeTimeChangesAttributes(): boolean {
    return this.timeChangesAttributes.hasSomeTimeChangesAttributes;
  }
}
