import { cached } from '@core/reactive/cached';
import type { ParamName, Params, RouteName } from '@core/router/route-name';
import { Service } from '@core/services/service';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { LocalSettings } from '@platform/storage/local-settings';
import { MembershipOptions } from '@session/user/membership-options';
import { type ScopeName, SCOPES } from './scopes';

const HIDING_SETTING = 'hideBrokerControlledOrgs';

const ID_PARAMS = {
  branch: 'branch_id',
  customer: 'customer_id',
  trucker: 'trucker_id',
  developer: 'developer_id',
  materialSupplier: 'material_supplier_id',
} as const satisfies Record<string, ParamName>;

export type OrganizationScope = keyof typeof ID_PARAMS;

export interface ListedOrganization {
  /** Unique among organizations of all kinds. */
  key: string;
  scope: OrganizationScope;
  name: string;
  /** Left out for a branch itself. */
  branchName: Maybe<string>;
  link: { to: RouteName; params: Params };
}

interface NamedOrganization {
  name: string;
  scope: ScopeName;
  branchName: Maybe<string>;
}

interface Company {
  readonly id: string;
  readonly companyName?: Maybe<string>;
}

/** The organizations that the session user can go to. */
export class MembershipOrgGroups extends Service {
  readonly #memberships = this.use(MembershipOptions);

  /** The organizations of which the user is a member, kind by kind. */
  @cached get own(): ListedOrganization[] {
    const options = this.#memberships;
    const byScope = [
      ['branch', options.brokerMemberships],
      ['customer', options.customerMemberships],
      ['trucker', options.truckerMemberships],
      ['developer', options.developerMemberships],
      ['materialSupplier', options.materialSupplierMemberships],
    ] as const;

    return byScope.flatMap(([scope, memberships]) =>
      memberships.flatMap(({ organizationId: id, title, broker }) =>
        id && broker ? listed(scope, { id, companyName: title }, broker) : [],
      ),
    );
  }

  /** The customers and truckers that the user's branches run themselves. */
  @cached get controlled(): ListedOrganization[] {
    const branches = this.#memberships.brokerMemberships.flatMap(({ broker }) => broker ?? []);

    return branches.flatMap((branch) => [
      ...branch.controlledCustomers
        .filter((customer) => !customer.isOnlyForEquipmentMovement)
        .map((customer) => listed('customer', customer, branch)),
      ...branch.controlledTruckers.map((trucker) => listed('trucker', trucker, branch)),
    ]);
  }

  get isHidingControlled(): boolean {
    return this.use(LocalSettings).isOn(null, HIDING_SETTING);
  }

  /** Every kind, also when the user has none of it. */
  @cached get groups(): { scope: OrganizationScope; orgs: ListedOrganization[] }[] {
    const all = uniqBy([...(this.isHidingControlled ? [] : this.controlled), ...this.own], 'key');

    return (Object.keys(ID_PARAMS) as OrganizationScope[]).map((scope) => ({
      scope,
      orgs: all.filter((org) => org.scope === scope),
    }));
  }

  /**
   * Returns the branch's name. If the user has several organizations of this name, their type comes first, because a firm may be
   * both a customer and a trucker.
   */
  subtitleOf({ name, scope, branchName }: ListedOrganization): string {
    return joinPresent([this.hasNamesake(name) && SCOPES[scope].label, branchName], ' · ');
  }

  /**
   * Returns the name for places without a subtitle. If the user has several organizations of this name, it says which: "Elm Hauling
   * (Trucker)" if the firm is also a customer, and "Elm Hauling (Fox Valley)" if it works with two branches.
   */
  distinctNameOf({ name, scope, branchName }: NamedOrganization): string {
    if (!this.hasNamesake(name)) return name;

    return `${name} (${(this.isAtSeveralBranches(name, scope) && branchName) || SCOPES[scope].label})`;
  }

  /** Whether the user belongs to this firm at several branches. Each branch has a record of its own for it. */
  isAtSeveralBranches(name: string, scope: ScopeName): boolean {
    return this.own.filter((org) => org.name === name && org.scope === scope).length > 1;
  }

  hasNamesake(name: string): boolean {
    return this.own.filter((org) => org.name === name).length > 1;
  }

  toggleBrokerControlledOrgs(): void {
    this.use(LocalSettings).toggleSetting(null, HIDING_SETTING);
  }
}

function listed(scope: OrganizationScope, { id, companyName }: Company, branch: Company): ListedOrganization {
  return {
    key: `${scope}-${id}`,
    scope,
    name: companyName ?? '',
    branchName: scope === 'branch' ? undefined : branch.companyName,
    link: { to: SCOPES[scope].route, params: { branch_id: branch.id, [ID_PARAMS[scope]]: id } },
  };
}
