import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Within one trucker, a member who manages a driver. */
export class DriverManager extends record('driver-manager', {
  trucker: belongsTo('trucker'),
  managerMembership: belongsTo('trucker-membership'),
  managedMembership: belongsTo('trucker-membership'),
}) {}
