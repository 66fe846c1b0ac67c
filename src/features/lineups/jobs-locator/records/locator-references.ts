import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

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

export class LocatorTrailer extends lightCopy('jobs-locator', 'trailer', ['number'], {
  trailerClassification: belongsTo('trailer-classification', { sync: true }),
}) {}

export const PlainCopies = lightCopies('jobs-locator', {
  broker: ['companyName', 'primaryColor'],
  job: [],
  user: ['name'],
  trucker: ['companyName'],
  'trailer-classification': ['name'],
  'material-type': ['baseQualifiedName'],
  'unit-of-measure': ['name'],
});
