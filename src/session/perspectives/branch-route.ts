import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { pageTitle } from '../layout/title-bar';
import { type InView, OrganizationRoute } from './organization-route';

type Branch = RecordOf<'broker'>;

/** This route refuses nobody: each screen below carries its own guard. */
export class BranchRoute extends OrganizationRoute<Branch> {
  override behaviours = [pageTitle(() => this.navHierarchy.branch?.companyName)];

  protected readonly kind = 'broker';

  get id(): string {
    return this.param('branch_id');
  }

  get isSessionUserManager(): boolean {
    return this.sessionUser.isActuallyAdmin || this.isSessionUserManagerMember;
  }

  protected override get stored(): Branch | undefined {
    return this.store.peek('broker', this.id);
  }

  protected *load(): Flow<Branch> {
    const branch = yield* this.store.find('broker', this.id, {
      reload: true,
      include: 'default-operations-contact,default-financial-contact,ticket-report-types',
    });

    yield* this.findMembership();
    return branch;
  }

  protected publish({ id, organization, membership }: InView<Branch>): void {
    this.navHierarchy.branchId = id;
    this.navHierarchy.branch = organization;
    this.sessionUser.membershipForBranch = membership;
  }
}
