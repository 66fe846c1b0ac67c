import { lightCopy } from '@data/records/record';

export class SummarySite extends lightCopy(
  'job-production-plan.show.summary',
  'site',
  ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'],
  {},
  { abstract: true, is: ['has-coordinates', 'start-site'] },
) {
  /** Tells job sites and material sites apart in one list, because their ids overlap. */
  get uniqSiteId(): string {
    return `${this.id}-${this.isMaterialSite ? 'M' : 'J'}`;
  }

  get isAddressGeocoded(): boolean {
    return this.addressLatLng !== null;
  }
}

export class SummaryJobSite extends lightCopy(
  'job-production-plan.show.summary',
  'job-site',
  ['isActive', 'materialSite'],
  {},
  { extends: SummarySite },
) {}

export class SummaryMaterialSite extends lightCopy(
  'job-production-plan.show.summary',
  'material-site',
  ['materialSupplier'],
  {},
  { extends: SummarySite },
) {}
