import type { ParamName, Params } from '@core/router/route-name';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { recordLists } from '@data/loading/record-list';
import type { BaseModel } from '@data/records/base-model';
import { lookUp } from '@lib/values/objects';
import { compact } from '@lib/values/presence';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import type { OrganizationType } from '../navigation/perspectives';
import { MembershipOptions } from '../user/membership-options';
import { SessionUser } from '../user/session-user';
import { type Right, Rights, type Standing } from './rights';

/** Whether the user is on a customer's or on a trucker's screens. */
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

/** Decides rights that depend on a record, and on whether the user sees it as a customer or a trucker. */
export class RightsResolver extends Service {
  readonly #rightsAt = new Map<string, Rights>();

  /** The truckers that work directly for these customers, whose ids are joined by commas. */
  readonly customerTruckersOf = recordLists(
    this,
    'customer-trucker-lite.customer-trucker',
    (customerIds) => ({
      query: { filter: { customer: customerIds }, include: 'trucker' },
      changesWith: ['customer-trucker'],
    }),
  );

  rightsFor({ perspective, modelName, action }: PolicyQuestion): readonly Right[] {
    const policy = lookUp(POLICIES, modelName);
    if (!policy)
      this.use(ErrorReports).error(`Model '${modelName}' is not yet supported for rights-resolver`);

    return policy?.[perspective]?.[action] ?? [];
  }

  /** Returns whether the user has one of the rights in any of these organizations, which need not be in view. */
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

      yield* this.use(MembershipOptions).waitFor('broker', 'customer', 'trucker');
      return this.rightsIn(forOrgs)?.resolve(rights) ?? false;
    },
  );

  /** Returns the user's rights at any address, as far as their memberships have loaded. */
  rightsAt(params: Params): Rights {
    const key = ORGANIZATION_PARAMS.map((name) => params[name]).join();
    let rights = this.#rightsAt.get(key);
    if (!rights) this.#rightsAt.set(key, (rights = new RightsAtAddress(this.app, params)));
    return rights;
  }

  /** Undefined if the user is not a member of any of these organizations. */
  private rightsIn(organizations: readonly BaseModel[]): Rights | undefined {
    let rights: MembershipRights | undefined;
    for (const { id, recordSchema } of organizations) {
      const place = lookUp(MEMBERSHIP_FIELDS, recordSchema.resource);
      if (!place) {
        this.use(ErrorReports).warning(
          `Unsupported perspective passed into any-org-rights-resolver: ${recordSchema.resource}`,
        );
        continue;
      }

      const [kind, field] = place;
      const membership = this.use(MembershipOptions).standingIn(kind, id);
      if (membership) (rights ??= new MembershipRights(this.app))[field] = membership;
    }

    return rights;
  }
}

type MembershipField = 'membershipForBranch' | 'membershipForCustomer' | 'membershipForTrucker';

const MEMBERSHIP_FIELDS: Record<string, readonly [OrganizationType, MembershipField]> = {
  broker: ['broker', 'membershipForBranch'],
  customer: ['customer', 'membershipForCustomer'],
  trucker: ['trucker', 'membershipForTrucker'],
};

/** The rights that memberships give. At first there are none, and the user is no administrator. */
class MembershipRights extends Rights {
  membershipForBranch: Standing | null = null;
  membershipForCustomer: Standing | null = null;
  membershipForTrucker: Standing | null = null;
  readonly membershipForMaterialSupplier = null;
  readonly membershipForDeveloper = null;

  readonly isAdmin = false;
  readonly isActuallyAdmin = false;
  readonly isDriver = false;
}

const ORGANIZATION_PARAMS = [
  'branch_id',
  'customer_id',
  'trucker_id',
  'developer_id',
  'material_supplier_id',
] as const satisfies readonly ParamName[];

class RightsAtAddress extends Rights {
  readonly #user = this.use(SessionUser);
  readonly #options = this.use(MembershipOptions);

  constructor(
    app: App,
    private readonly ids: Params,
  ) {
    super(app);
  }

  get isAdmin(): boolean {
    return this.#user.isAdmin;
  }

  get isActuallyAdmin(): boolean {
    return this.#user.isActuallyAdmin;
  }

  get isDriver(): boolean {
    return this.#user.isDriver;
  }

  get membershipForBranch(): Standing | null {
    return this.#options.standingIn('broker', this.ids.branch_id);
  }

  get membershipForCustomer(): Standing | null {
    return this.#options.standingIn('customer', this.ids.customer_id);
  }

  get membershipForTrucker(): Standing | null {
    return this.#options.standingIn('trucker', this.ids.trucker_id);
  }

  get membershipForDeveloper(): Standing | null {
    return this.#options.standingIn('developer', this.ids.developer_id);
  }

  get membershipForMaterialSupplier(): Standing | null {
    return this.#options.standingIn('material-supplier', this.ids.material_supplier_id);
  }

  /**
   * Whether the user manages a customer that works with this trucker. Only the trucker's own pages know its customers. Elsewhere, the
   * first link to a trucker loads them. Until they have loaded, or if they cannot be loaded, this returns true, and the trucker's route
   * turns away those who do not work with it. A member of the trucker has the rights of that membership instead.
   */
  override get isManagerOfTruckerCustomerTrucker(): boolean {
    const { trucker_id } = this.ids;
    if (!trucker_id) return false;
    if (trucker_id === this.use(NavHierarchy).truckerId && this.#user.trucker)
      return this.#user.isManagerOfTruckerCustomerTrucker;

    const managed = this.#options.customerMemberships.filter((each) => each.isManager);
    if (this.isMemberOfTrucker || managed.length === 0) return false;

    const customerIds = compact(managed.map(({ organizationId }) => organizationId)).join(',');
    const { errors, value: links } = this.use(RightsResolver).customerTruckersOf(customerIds);
    return errors.length > 0 || !links || links.some(({ truckerId }) => truckerId === trucker_id);
  }
}
