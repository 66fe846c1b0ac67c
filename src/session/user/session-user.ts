import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { isBrokerOrTruckerManager, isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { IdleDetector } from '@platform/idle/idle-detector';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import { Rights, type Standing } from '../rights/rights';
import { MembershipOptions } from './membership-options';

/** The ways to reach a person, as far as a record has them. */
export interface Reachable {
  readonly id: string;
  readonly emailAddress?: Maybe<string>;
  readonly mobileNumber?: Maybe<string>;
  readonly mobileNumberFormatted?: Maybe<string>;
}

/** The signed-in user, with their rights in the organizations in view. */
export class SessionUser extends Rights {
  /**
   * The user is loaded before any signed-in route opens. During a masquerade, this is the user whom the administrator acts as.
   */
  @tracked accessor user: RecordOf<'user'> | null = null;
  @tracked accessor isDriver = false;
  @tracked accessor isLaborer = false;

  @tracked accessor isHidingMasqueradingIcon = false;
  @tracked accessor isShowingAsNonAdmin = false;
  @tracked accessor isShowingVersionChanges = false;

  /** Why requests have failed since the page opened. */
  @tracked accessor currentPageErrors: readonly ErrorObject[] = [];

  /** Pauses all gated polls until this time, for example after a failed refresh. */
  @tracked accessor stopPollingTillAt: Date | null = null;

  // The route of each organization sets its membership, and clears it when the user leaves.
  @tracked accessor membershipForBranch: Standing | null = null;
  @tracked accessor membershipForCustomer: Standing | null = null;
  @tracked accessor membershipForTrucker: Standing | null = null;
  @tracked accessor membershipForMaterialSupplier: Standing | null = null;
  @tracked accessor membershipForDeveloper: Standing | null = null;

  readonly membershipOptions = this.use(MembershipOptions);

  readonly toggleIsShowingAsNonAdmin = (): void => {
    this.isShowingAsNonAdmin = !this.isShowingAsNonAdmin;
  };

  readonly toggleMasqueradeIcon = (): void => {
    this.isHidingMasqueradingIcon = !this.isHidingMasqueradingIcon;
  };

  get userId(): string | null {
    return this.user?.id ?? null;
  }

  get isActuallyAdmin(): boolean {
    return Boolean(this.user?.isAdmin);
  }

  get isAdmin(): boolean {
    return this.isActuallyAdmin && !this.isShowingAsNonAdmin;
  }

  get isMasquerading(): boolean {
    return this.user?.isMasquerading ?? false;
  }

  /** Whether this user is at this device. During a masquerade nobody is, because the administrator is somewhere else. */
  isInPerson(userId: Maybe<string>): boolean {
    return !!userId && userId === this.userId && !this.isMasquerading;
  }

  get masqueradeId(): string | null {
    return this.user?.masqueradeId ?? null;
  }

  get masqueradeName(): string | null {
    return this.user?.masqueradeName ?? null;
  }

  get isDarkMode(): boolean {
    return this.user?.preferredColorModeClass === 'dark';
  }

  /** Whether the user manages any branch or trucker, in view or not. */
  get isBrokerOrTruckerManager(): boolean {
    const { brokerMemberships, truckerMemberships } = this.membershipOptions;
    return isBrokerOrTruckerManager({ isAdmin: this.isAdmin, brokerMemberships, truckerMemberships });
  }

  /**
   * Whether the user may not see colleagues' contact details. The branch in view decides. On a page without a branch, such as a
   * colleague's, any of the user's branches does.
   */
  get isPeersContactInfoHidden(): boolean {
    if (this.isAdmin) return false;
    if (!this.branch) return this.membershipOptions.isContactInfoRestricted;

    const isOperationsMember = this.isOperationsMemberOfCustomer || this.isOperationsMemberOfTrucker;
    return Boolean(this.branch.restrictContactInfoVisibility) && isOperationsMember;
  }

  /**
   * Returns the address and number of a person, as far as the user may see them. Every screen must take them from here. If the
   * branch restricts them, users see their own, and a trucker's office also those of its drivers. For a driver, pass the trucker:
   * only some branches let customers call drivers.
   */
  contactsOf(person: Maybe<Reachable>, truckerId?: Maybe<string>): Omit<Reachable, 'id'> {
    const isOfTrucker = isMemberOfOrganization(this.membershipOptions.truckerMemberships, truckerId);
    const isKnown =
      person?.id === this.userId || (isOfTrucker && (!this.isDriver || this.isBrokerOrTruckerManager));
    const isWithheld =
      !!truckerId &&
      !isOfTrucker &&
      !this.isMemberOfTrucker &&
      !this.isOfBranch &&
      !this.branch?.canCustomersSeeDriverContactInformation;

    return person && (isKnown || !(isWithheld || this.isPeersContactInfoHidden)) ? person : {};
  }

  /** Whether the user belongs to the branch in view. On a page without a branch, any branch counts. */
  private get isOfBranch(): boolean {
    return this.isMemberOfBranch || (!this.branch && this.membershipOptions.hasAccessToAnyBroker);
  }

  get isPollingPaused(): boolean {
    return this.stopPollingTillAt !== null && this.stopPollingTillAt >= this.use(Clock).now();
  }

  get isSafeToPoll(): boolean {
    return !this.isPollingPaused && !this.use(IdleDetector).isUserIdle;
  }

  get branch(): RecordOf<'broker'> | null {
    return this.use(NavHierarchy).branch;
  }

  get customer(): RecordOf<'customer'> | null {
    return this.use(NavHierarchy).customer;
  }

  get trucker(): RecordOf<'trucker'> | null {
    return this.use(NavHierarchy).trucker;
  }

  get materialSupplier(): RecordOf<'material-supplier'> | null {
    return this.use(NavHierarchy).materialSupplier;
  }

  get developer(): RecordOf<'developer'> | null {
    return this.use(NavHierarchy).developer;
  }
}
