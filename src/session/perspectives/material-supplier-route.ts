import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { pageTitle } from '../layout/title-bar';
import { BranchOrganizationRoute } from './branch-organization-route';
import type { InView } from './organization-route';

type MaterialSupplier = RecordOf<'material-supplier'>;

export class MaterialSupplierRoute extends BranchOrganizationRoute<MaterialSupplier> {
  override behaviours = [pageTitle(() => this.navHierarchy.materialSupplier?.name)];

  protected readonly kind = 'material-supplier';

  get id(): string {
    return this.param('material_supplier_id');
  }

  protected *load(): Flow<MaterialSupplier> {
    return yield* this.store.find('material-supplier', this.id, {
      reload: true,
      include: 'material-sites,material-sites.parent,material-sites.children',
      meta: { material_supplier: 'logo_svg' },
    });
  }

  protected publish({ id, organization, membership }: InView<MaterialSupplier>): void {
    this.navHierarchy.materialSupplierId = id;
    this.navHierarchy.materialSupplier = organization;
    this.sessionUser.membershipForMaterialSupplier = membership;
  }
}
