import { hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Light copies of material sites, for all pickers. */
export class MaterialSitesListSite extends lightCopy('material-sites-list', 'material-site', [
  'name',
  'externalMaterialSiteId',
  'materialSupplier',
]) {
  get materialSupplierName(): Maybe<string> {
    return this.materialSupplier?.name;
  }

  get brokerId(): Maybe<string> {
    return this.materialSupplier?.brokerId;
  }
}

export class MaterialSitesListSupplier extends lightCopy('material-sites-list', 'material-supplier', [
  'name',
  'broker',
  'materialSites',
]) {}

export class MaterialSitesListBroker extends lightCopy('material-sites-list', 'broker') {}

export class MaterialSitesListType extends lightCopy(
  'material-sites-list',
  'material-type',
  ['displayName'],
  {
    supplyMaterialSites: hasMany('material-site'),
    dumpMaterialSites: hasMany('material-site'),
  },
) {}
