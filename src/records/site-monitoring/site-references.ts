import { belongsTo, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class SiteBroker extends lightCopy('material-site-monitoring', 'broker', ['companyName'], {
  meta: meta<{ current_user_is_member: boolean }>(),
}) {}

export class SiteCustomer extends lightCopy('material-site-monitoring', 'customer', ['companyName']) {}

export class SiteTrucker extends lightCopy('material-site-monitoring', 'trucker', ['companyName'], {
  broker: belongsTo('broker', { sync: true }),
}) {}

export class SiteUser extends lightCopy('material-site-monitoring', 'user', ['name']) {}

export class SiteMaterialSupplier extends lightCopy('material-site-monitoring', 'material-supplier') {}

export class SiteMaterialType extends lightCopy(
  'material-site-monitoring',
  'material-type',
  ['displayName', 'baseQualifiedName', 'externalMaterialTypeId', 'startSiteType'],
  {
    materialSupplier: belongsTo('material-supplier', { sync: true }),
  },
) {}

export class SiteUnit extends lightCopy('material-site-monitoring', 'unit-of-measure', [
  'name',
  'abbreviation',
]) {}

export class SiteMaterialSite extends lightCopy('material-site-monitoring', 'material-site', ['name']) {
  get isMaterialSite(): boolean {
    return true;
  }
}

export class SiteJobSite extends lightCopy('material-site-monitoring', 'job-site', ['name'], {
  materialSite: belongsTo('material-site', { sync: true }),
}) {
  get isMaterialSite(): boolean {
    return false;
  }
}

export class SiteCostCode extends lightCopy('material-site-monitoring', 'cost-code', [
  'code',
  'description',
]) {}

export class SiteFeedbackReason extends lightCopy('material-site-monitoring', 'shift-feedback-reason', [
  'name',
]) {}

export class SiteQualityControl extends lightCopy(
  'material-site-monitoring',
  'quality-control-classification',
  ['name'],
) {}
