import { belongsTo, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

export class SiteBroker extends lightCopy('material-site-monitoring', 'broker', ['companyName'], {
  meta: meta<{ current_user_is_member: boolean }>(),
}) {
  get currentUserIsMember(): boolean | undefined {
    return this.meta.current_user_is_member;
  }
}

export class SiteTrucker extends lightCopy('material-site-monitoring', 'trucker', ['companyName'], {
  broker: belongsTo('broker', { sync: true }),
}) {}

export class SiteMaterialSupplier extends lightCopy('material-site-monitoring', 'material-supplier') {}

export class SiteMaterialType extends lightCopy(
  'material-site-monitoring',
  'material-type',
  ['displayName', 'baseQualifiedName', 'externalMaterialTypeId', 'startSiteType'],
  {
    materialSupplier: belongsTo('material-supplier', { sync: true }),
  },
) {}

export class SiteMaterialSite extends lightCopy(
  'material-site-monitoring',
  'material-site',
  ['name'],
  {},
  { is: ['start-site'] },
) {}

export class SiteJobSite extends lightCopy(
  'material-site-monitoring',
  'job-site',
  ['name'],
  {
    materialSite: belongsTo('material-site', { sync: true }),
  },
  { is: ['start-site'] },
) {}

export const PlainCopies = lightCopies('material-site-monitoring', {
  customer: ['companyName'],
  user: ['name'],
  'unit-of-measure': ['name', 'abbreviation'],
  'cost-code': ['code', 'description'],
  'shift-feedback-reason': ['name'],
  'quality-control-classification': ['name'],
});
