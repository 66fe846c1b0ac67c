import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { pageTitle } from '../layout/title-bar';
import { BranchOrganizationRoute } from './branch-organization-route';
import type { InView } from './organization-route';

type Developer = RecordOf<'developer'>;

const RIGHTS = [
  'current_user_can_manage_reference_types',
  'current_user_can_manage_certified_weighers',
  'current_user_can_manage_trucker_certification_classifications',
  'current_user_can_manage_projects',
];

export class DeveloperRoute extends BranchOrganizationRoute<Developer> {
  override behaviours = [pageTitle(() => this.navHierarchy.developer?.name)];

  protected readonly kind = 'developer';

  get id(): string {
    return this.param('developer_id');
  }

  protected *load(): Flow<Developer> {
    return yield* this.store.find('developer', this.id, {
      reload: true,
      include: 'broker',
      meta: { developer: RIGHTS.join(',') },
    });
  }

  protected publish({ id, organization, membership }: InView<Developer>): void {
    this.navHierarchy.developerId = id;
    this.navHierarchy.developer = organization;
    this.sessionUser.membershipForDeveloper = membership;
  }
}
