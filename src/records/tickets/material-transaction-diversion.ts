import { belongsTo, string, number, day } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that a ticket's load goes to another job site. */
export class MaterialTransactionDiversion extends record('material-transaction-diversion', {
  newDeliveryDate: day,
  divertedTonsExplicit: number,
  divertedTons: number({ readOnly: true }),
  driverInstructions: string,

  createdBy: belongsTo('user'),
  broker: belongsTo('broker'),
  newJobSite: belongsTo('job-site'),
  materialTransaction: belongsTo('material-transaction', { inverse: 'diversion' }),
}) {}
