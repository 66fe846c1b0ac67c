import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { type Maybe, isPresent } from '@lib/values/presence';
import { materialTypeSearchString } from './material-type-search-string';

/** Light copies of material types, for all pickers. */
export class MaterialTypeOption extends lightCopy(
  'material-type-options-service',
  'material-type',
  [
    'name',
    'displayName',
    'fullyQualifiedName',
    'baseQualifiedName',
    'externalMaterialTypeId',
    'startSiteType',
    'lbsPerCubicFoot',
    'isArchived',
    'materialSupplier',
    'supplyMaterialSites',
    'dumpMaterialSites',
  ],
  { parentMaterialType: belongsTo('material-type') },
) {
  get hasMaterialSupplier() {
    return isPresent(this.materialSupplierId);
  }

  get searchString(): string {
    return materialTypeSearchString(this);
  }
}

export class MaterialTypeOptionSite extends lightCopy(
  'material-type-options-service',
  'material-site',
  ['name'],
  {
    materialSupplier: belongsTo('material-supplier', { inverse: 'materialSites', sync: true }),
    supplyMaterialTypes: hasMany('material-type', { inverse: 'supplyMaterialSites', sync: true }),
    dumpMaterialTypes: hasMany('material-type', { inverse: 'dumpMaterialSites', sync: true }),
  },
) {
  get materialSupplierName(): Maybe<string> {
    return this.materialSupplier?.name;
  }

  get brokerId(): string | null {
    return this.materialSupplier?.brokerId ?? null;
  }

  get broker(): MaterialTypeOptionBroker | null {
    return (
      (this.brokerId && this.use(Store).peek('material-type-options-service.broker', this.brokerId)) || null
    );
  }
}

export class MaterialTypeOptionSupplier extends lightCopy(
  'material-type-options-service',
  'material-supplier',
  ['name', 'broker', 'materialSites'],
) {}

export class MaterialTypeOptionBroker extends lightCopy('material-type-options-service', 'broker') {}
