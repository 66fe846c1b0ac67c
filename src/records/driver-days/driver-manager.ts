import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that one member of a trucker manages one of its drivers. */
export class DriverManager extends record('driver-manager', {
  trucker: belongsTo('trucker'),
  managerMembership: belongsTo('trucker-membership'),
  managedMembership: belongsTo('trucker-membership'),
}) {}
