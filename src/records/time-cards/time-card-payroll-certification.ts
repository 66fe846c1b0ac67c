import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** The statement that a card's payroll has been certified. Withdrawing it deletes the record. */
export class TimeCardPayrollCertification extends record('time-card-payroll-certification', {
  timeCard: belongsTo('time-card'),
  createdBy: belongsTo('user', { readOnly: true }),
}) {}
