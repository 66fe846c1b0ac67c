import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that the payroll of a time card was certified. Delete it to take that back. */
export class TimeCardPayrollCertification extends record('time-card-payroll-certification', {
  timeCard: belongsTo('time-card'),
  createdBy: belongsTo('user', { readOnly: true }),
}) {}
