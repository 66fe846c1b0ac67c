import type { Params } from '@core/router/route-name';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import type { BaseModel } from '@data/records/base-model';
import { lookUp } from '@lib/values/objects';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { MembershipOptions } from '../user/membership-options';
import { SessionUser } from '../user/session-user';
import { type Right, Rights, type Standing } from './rights';

/** Whose screens the user is on. */
type Perspective = 'customer' | 'trucker';
type Action = 'show' | 'edit';

export interface PolicyQuestion {
  perspective: Perspective;
  /** A record type, or a group of screens with a policy of its own. */
  modelName: string;
  action: Action;
}

type Policy = Partial<Record<Perspective, Partial<Record<Action, readonly Right[]>>>>;

const showAndEdit = (...rights: Right[]) => ({ show: rights, edit: rights });

const POLICIES: Record<string, Policy> = {
  'rate-agreement': {
    trucker: showAndEdit('isMemberOfBranch', 'isManagerMemberOfTrucker'),
    customer: showAndEdit('isMemberOfBranch'),
  },
  'trucker-related-links': { trucker: { show: ['isManagerOfTrucker'] } },
  'driver-day': { trucker: { show: ['isManagerOfTrucker'] }, customer: { show: ['isManagerOfCustomer'] } },
  lineup: { customer: showAndEdit('isManagerOfCustomer') },
};

/** Rights that depend on what is looked at, and from which side. */
export class RightsResolver extends Service {
  rightsFor({ perspective, modelName, action }: PolicyQuestion): readonly Right[] {
    const policy = lookUp(POLICIES, modelName);
    if (!policy)
      this.use(ErrorReports).error(`Model '${modelName}' is not yet supported for rights-resolver`);

    return policy?.[perspective]?.[action] ?? [];
  }

  /** Whether the user has one of the rights in organizations that need not be in view, such as a buyer and a seller. */
  readonly resolveRightsTask = task(
    this,
    function* ({
      forOrgs,
      rights,
    }: {
      forOrgs: readonly BaseModel[];
      rights: readonly Right[];
    }): Flow<boolean> {
      if (this.use(SessionUser).isAdmin) return true;
      if (forOrgs.length === 0) return false;

      yield* this.use(MembershipOptions).wait();
      return this.rightsIn(forOrgs)?.resolve(rights) ?? false;
    },
  );

  /** The user's rights at an address that need not be in view, as far as their memberships have loaded. */
  rightsAt({ branch_id, customer_id, trucker_id }: Params): Pick<Rights, 'resolve'> {
    const { isAdmin, isActuallyAdmin } = this.use(SessionUser);
    const { brokerMemberships, customerMemberships, truckerMemberships } = this.use(MembershipOptions);

    return Object.assign(new MembershipRights(this.app), {
      isAdmin,
      isActuallyAdmin,
      membershipForBranch: membershipIn(brokerMemberships, branch_id),
      membershipForCustomer: membershipIn(customerMemberships, customer_id),
      membershipForTrucker: membershipIn(truckerMemberships, trucker_id),
    });
  }

  /** Nothing when the user is a member of none of them. */
  private rightsIn(organizations: readonly BaseModel[]): Rights | undefined {
    const { brokerMemberships, customerMemberships, truckerMemberships } = this.use(MembershipOptions);
    const places: Record<string, readonly [Field, Memberships]> = {
      broker: ['membershipForBranch', brokerMemberships],
      customer: ['membershipForCustomer', customerMemberships],
      trucker: ['membershipForTrucker', truckerMemberships],
    };

    let rights: MembershipRights | undefined;
    for (const { id, recordSchema } of organizations) {
      const place = lookUp(places, recordSchema.resource);
      if (!place) {
        this.use(ErrorReports).warning(
          `Unsupported perspective passed into any-org-rights-resolver: ${recordSchema.resource}`,
        );
        continue;
      }

      const [field, memberships] = place;
      const membership = membershipIn(memberships, id);
      if (membership) (rights ??= new MembershipRights(this.app))[field] = membership;
    }

    return rights;
  }
}

type Field = 'membershipForBranch' | 'membershipForCustomer' | 'membershipForTrucker';

type Memberships = readonly (Standing & { organizationId: string | null })[];

function membershipIn(memberships: Memberships, id: string | undefined): Standing | null {
  return memberships.find(({ organizationId }) => organizationId === id) ?? null;
}

/** Begins with no membership, and as no administrator. */
class MembershipRights extends Rights {
  membershipForBranch: Standing | null = null;
  membershipForCustomer: Standing | null = null;
  membershipForTrucker: Standing | null = null;
  readonly membershipForMaterialSupplier = null;

  isAdmin = false;
  isActuallyAdmin = false;
}
