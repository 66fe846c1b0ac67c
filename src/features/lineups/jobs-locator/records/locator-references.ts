import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class LocatorBroker extends lightCopy('jobs-locator', 'broker', ['companyName', 'primaryColor']) {}

export class LocatorCustomer extends lightCopy('jobs-locator', 'customer', ['companyName', 'primaryColor'], {
  broker: belongsTo('broker', { sync: true }),
}) {}

export class LocatorStartSite extends lightCopy(
  'jobs-locator',
  'site',
  ['name', 'addressLatitude', 'addressLongitude'],
  {},
  { abstract: true },
) {
  get isMaterialSite(): boolean {
    return this.recordSchema.resource === 'material-site';
  }
}

export class LocatorJobSite extends lightCopy(
  'jobs-locator',
  'job-site',
  ['addressFormatted'],
  { customer: belongsTo('customer', { sync: true }) },
  { extends: LocatorStartSite },
) {}

export class LocatorMaterialSite extends lightCopy(
  'jobs-locator',
  'material-site',
  [],
  {},
  { extends: LocatorStartSite },
) {}

export class LocatorUser extends lightCopy('jobs-locator', 'user', ['name']) {}

export class LocatorTrucker extends lightCopy('jobs-locator', 'trucker', ['companyName']) {}

export class LocatorTrailerClassification extends lightCopy('jobs-locator', 'trailer-classification', [
  'name',
]) {}

export class LocatorTrailer extends lightCopy('jobs-locator', 'trailer', ['number'], {
  trailerClassification: belongsTo('trailer-classification', { sync: true }),
}) {}

export class LocatorMaterialType extends lightCopy('jobs-locator', 'material-type', ['baseQualifiedName']) {}

export class LocatorUnit extends lightCopy('jobs-locator', 'unit-of-measure', ['name']) {}
