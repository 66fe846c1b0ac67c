import { belongsTo, boolean, hasMany, meta, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

/** The light copy of a user for all driver pickers. */
export class DriverOption extends lightCopy(
  'driver-options-service',
  'driver',
  [],
  {
    name: string,
    isSuspendedFromDriving: boolean,
    truckerMemberships: hasMany('trucker-membership'),
    meta: meta<{ is_driver: boolean }>(),
  },
  { resource: 'user' },
) {
  get isDriver(): boolean {
    return this.meta?.is_driver === true;
  }
}

export class DriverOptionOrganization extends lightCopy(
  'driver-options-service',
  'organization',
  [],
  {},
  { abstract: true },
) {}

export class DriverOptionTrucker extends lightCopy(
  'driver-options-service',
  'trucker',
  [],
  {},
  { extends: DriverOptionOrganization },
) {}

export class DriverOptionMembership extends lightCopy('driver-options-service', 'trucker-membership', [], {
  organization: belongsTo('organization', { polymorphic: true }),
}) {}
