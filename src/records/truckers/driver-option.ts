import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import { view } from '@data/records/record';

/** The light copy of a user behind every driver picker. */
export class DriverOption extends view(
  'driver-options-service',
  'driver',
  [],
  { name: string, truckerMemberships: hasMany('trucker-membership'), meta: meta<{ is_driver: boolean }>() },
  { resource: 'user' },
) {
  get isDriver(): boolean {
    return this.meta?.is_driver === true;
  }
}

export class DriverOptionOrganization extends view(
  'driver-options-service',
  'organization',
  [],
  {},
  { abstract: true },
) {}

export class DriverOptionTrucker extends view(
  'driver-options-service',
  'trucker',
  [],
  {},
  { extends: DriverOptionOrganization },
) {}

export class DriverOptionMembership extends view('driver-options-service', 'trucker-membership', [], {
  organization: belongsTo('organization', { polymorphic: true }),
}) {}
