import type { Flow } from '@core/tasks/run';
import { turnAway } from '../guards/deny-admission';
import { BranchRoute } from './branch-route';
import { OrganizationRoute } from './organization-route';

/** The route around an organization within a branch. It admits administrators, the branch's members and its own members. */
export abstract class BranchOrganizationRoute<Organization> extends OrganizationRoute<Organization> {
  /** Asks the server for the session user's membership in this organization. */
  protected findStanding(): Flow {
    return this.findMembership();
  }

  protected get hasStanding(): boolean {
    return this.isSessionUserMember;
  }

  protected override *admit(): Flow {
    yield* this.findStanding();

    const branch = this.enclosing(BranchRoute);
    yield* branch.modelTask.wait();

    if (!(this.sessionUser.isAdmin || branch.isSessionUserMember || this.hasStanding)) yield* turnAway(this);
  }
}
