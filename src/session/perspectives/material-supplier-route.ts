import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { pageTitle } from '../layout/title-bar';
import { BranchOrganizationRoute } from './branch-organization-route';
import type { InView } from './organization-route';

type MaterialSupplier = RecordOf<'material-supplier'>;
type Membership = RecordOf<'material-supplier-membership'>;

export class MaterialSupplierRoute extends BranchOrganizationRoute<MaterialSupplier, Membership> {
  override behaviours = [pageTitle(() => this.navHierarchy.materialSupplier?.name)];

  get id(): string {
    return this.param('material_supplier_id');
  }

  protected findStanding(): Flow {
    return this.findMembership((query) => this.store.query('material-supplier-membership', query));
  }

  protected *load(): Flow<MaterialSupplier> {
    return yield* this.store.find('material-supplier', this.id, {
      reload: true,
      include: 'material-sites,material-sites.parent,material-sites.children',
      meta: { material_supplier: 'logo_svg' },
    });
  }

  protected publish({ id, organization, membership }: InView<MaterialSupplier, Membership>): void {
    this.navHierarchy.materialSupplierId = id;
    this.navHierarchy.materialSupplier = organization;
    this.sessionUser.membershipForMaterialSupplier = membership;
  }
}
