import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, string, number, boolean, meta } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { MATERIAL_TYPE_CATEGORIES } from '@lib/constants/materials';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { isPresent } from '@lib/values/presence';
import { unique } from '../validators/unique';
import { materialTypeSearchString } from './material-type-search-string';

const ASPHALT_MIXTURE = 'Asphalt Mixture';

/** The kinds of site where a material can be loaded. */
export const START_SITE_TYPES = [
  { value: 'MaterialSite', label: 'Material Site' },
  { value: 'JobSite', label: 'Job Site' },
] as const;

export const MATERIAL_TYPE_SHOW_INCLUDES: readonly string[] = [
  'material-supplier',
  'parent-material-type',
  'material-sub-types',
  'material-mix-designs',
  'supply-material-sites',
  'dump-material-sites',
];

/**
 * A material in the tree of materials. Generic materials have no supplier, and each supplier's own materials lie beneath them.
 */
export class MaterialType extends record('material-type', {
  name: string,
  description: string,
  displayName: string,
  externalMaterialTypeId: string,
  startSiteType: string<(typeof START_SITE_TYPES)[number]['value']>(),
  lbsPerCubicFoot: number,
  isArchived: boolean({ default: false, alias: 'isSoftDeleted' }),

  /** All names from the base type down to this one: "Asphalt Mixture:Surface". */
  fullyQualifiedName: string({ readOnly: true }),
  qualifiedName: string({ readOnly: true }),
  parentQualifiedName: string({ readOnly: true }),
  baseQualifiedName: string({ readOnly: true }),
  isGeneric: boolean({ readOnly: true }),

  materialSupplier: belongsTo('material-supplier'),
  parentMaterialType: belongsTo('material-type', { inverse: 'materialSubTypes' }),
  materialSubTypes: hasMany('material-type', { inverse: 'parentMaterialType' }),
  materialMixDesigns: hasMany('material-mix-design', { inverse: 'materialType' }),
  supplyMaterialSites: hasMany('material-site', { inverse: 'supplyMaterialTypes' }),
  dumpMaterialSites: hasMany('material-site', { inverse: 'dumpMaterialTypes' }),
  inventoryEstimates: hasMany('inventory-estimate', { inverse: 'materialType' }),
  meta: meta<{ can_delete: boolean }>(),
}) {
  get canDelete() {
    return this.meta.can_delete ?? false;
  }

  get hasMaterialSupplier() {
    return isPresent(this.materialSupplierId);
  }

  get isAsphalt() {
    return this.baseQualifiedName === ASPHALT_MIXTURE;
  }

  /** The base type if charts have a colour for it, or else "Other". */
  get category(): string {
    return MATERIAL_TYPE_CATEGORIES.find((category) => category === this.baseQualifiedName) ?? 'Other';
  }

  /** The fully qualified name that follows from the name and the parent, which may be unsaved. */
  get computedFullyQualifiedName(): string {
    return joinPresent([this.parentMaterialType?.fullyQualifiedName, this.name], ':');
  }

  /** The names of the types above this one: "Asphalt Mixture › Surface". */
  get ancestry(): string {
    return (this.fullyQualifiedName ?? '').split(':').slice(0, -1).join(' › ');
  }

  get searchString(): string {
    return materialTypeSearchString(this);
  }

  get adminMaterialSubTypes(): MaterialType[] {
    return sortBy(
      this.materialSubTypes.filter((type) => !type.isNew),
      'name',
    );
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: [validates.presence(), unique.materialTypeName(this)],
      lbsPerCubicFoot: validates.number({ gt: 0, allowBlank: true }),
    }));
  }
}
