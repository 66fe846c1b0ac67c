import { tracked } from '@core/reactive/tracked';
import { queryParam, Screen } from '@core/router/screen';
import { Store } from '@data/store/store';
import { descendsFrom } from '@features/materials/material-types/type-tree';
import type { Maybe } from '@lib/values/presence';
import type { MaterialSite } from '@records/sites/material-site';

type SiteTest = (site: MaterialSite) => boolean;

export const SITE_TYPES: readonly { value: string; label: string; holds: SiteTest }[] = [
  { value: 'all', label: 'All', holds: () => true },
  { value: 'fixed', label: 'Fixed', holds: (site) => !site.isPortable && !site.parentId },
  { value: 'portable', label: 'Portable', holds: (site) => site.isPortable || !!site.parentId },
];

export const MATERIAL_SOURCES = [
  { value: 'supplyMaterialTypes', label: 'Supplies' },
  { value: 'dumpMaterialTypes', label: 'Takes in' },
] as const;

export type MaterialSource = (typeof MATERIAL_SOURCES)[number]['value'];

/** The filters of both lists of sites. They filter the loaded sites, without a request. */
export class SiteFilters extends Screen {
  @queryParam({ replace: true }) accessor operatingStatus = 'active';
  @queryParam({ replace: true }) accessor selectedSiteType = 'all';

  @tracked accessor selectedMaterialSource: MaterialSource | null = null;
  @tracked accessor selectedMaterialTypeId: string | null = null;

  private ownerId: string | undefined;

  /** The filter has loaded these copies, to offer the types. */
  private readonly parentIdOf = (id: string): Maybe<string> =>
    this.use(Store).peek('material-type-options-service.material-type', id)?.parentMaterialTypeId;

  /** Call when the page of another supplier or branch opens. It clears the chosen material, which belongs to the former one. */
  enter(ownerId: string): void {
    if (ownerId !== this.ownerId) this.clearMaterial();
    this.ownerId = ownerId;
  }

  setSelectedSiteType(siteType: string): void {
    this.selectedSiteType = siteType;
    this.clearMaterial();
  }

  get isByMaterial(): boolean {
    return !!this.selectedMaterialSource || !!this.selectedMaterialTypeId;
  }

  admits(site: MaterialSite): boolean {
    const siteType = SITE_TYPES.find(({ value }) => value === this.selectedSiteType);

    return (
      [site.operatingStatus, 'all'].includes(this.operatingStatus) &&
      (siteType?.holds(site) ?? true) &&
      this.handlesMaterial(site)
    );
  }

  protected clearMaterial(): void {
    this.selectedMaterialSource = null;
    this.selectedMaterialTypeId = null;
  }

  private handlesMaterial(site: MaterialSite): boolean {
    const { selectedMaterialSource: source, selectedMaterialTypeId: typeId } = this;
    if (!this.isByMaterial) return true;

    const types = source ? site[source] : [...site.supplyMaterialTypes, ...site.dumpMaterialTypes];
    return types.some((type) => !typeId || descendsFrom(type, typeId, this.parentIdOf));
  }
}

export class BranchSiteFilters extends SiteFilters {
  @queryParam({ replace: true }) accessor selectedMaterialSupplierId = '';

  setSelectedMaterialSupplierId(id: string | null): void {
    this.selectedMaterialSupplierId = id ?? '';
    this.clearMaterial();
  }

  override setSelectedSiteType(siteType: string): void {
    super.setSelectedSiteType(siteType);
    this.selectedMaterialSupplierId = '';
  }

  override admits(site: MaterialSite): boolean {
    return ['', site.materialSupplierId].includes(this.selectedMaterialSupplierId) && super.admits(site);
  }
}
