import { hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';
import { type Maybe, isPresent } from '@lib/values/presence';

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

  get nameWithMaterialSupplier(): string {
    const number = isPresent(this.externalMaterialSiteId) ? `#${this.externalMaterialSiteId}` : null;
    return joinPresent([this.name, this.materialSupplierName, number], ': ');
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
) {
  get supplyMaterialSiteIds(): string[] {
    return this.heldIdsOf('supplyMaterialSites');
  }

  get dumpMaterialSiteIds(): string[] {
    return this.heldIdsOf('dumpMaterialSites');
  }

  private heldIdsOf(name: 'supplyMaterialSites' | 'dumpMaterialSites'): string[] {
    if (this.isDeleted) return [];
    return this.idsOf(name).filter((id) => this.use(Store).peek('material-sites-list.material-site', id));
  }
}
