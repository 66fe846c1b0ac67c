import type { App } from '@core/services/app';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '../user/session-user';
import type { FlagsOf } from './rights';

export type LabelledRight = FlagsOf<RightsLabels>;

/** The words for a right. "@name" stands for the words of another right. A list means that any one of its rights is enough. */
export type RightLabel = string | readonly RightLabel[];

interface Host {
  readonly app: App;
  /** The server's own decision. Only some records have it. */
  readonly currentUserCanApprove?: Maybe<boolean>;
}

/**
 * The session user's rights to a record, for `GrantedRights`, which says in words which right the user lacks. Other code asks
 * `SessionUser`.
 */
export function rightsLabels(host: Host): RightsLabels {
  return new RightsLabels(host);
}

export class RightsLabels {
  readonly labelsFor: Readonly<Record<string, RightLabel>> = {
    isUserBranchManager: 'Admin or Branch Manager',
    canUserViewCustomerInvoice: '@isUserBranchManager',
  };

  readonly #user: SessionUser;

  constructor(private readonly host: Host) {
    this.#user = host.app.use(SessionUser);
  }

  resolve(rights: Maybe<readonly LabelledRight[]>): boolean {
    return rights?.some((right) => this[right]) ?? false;
  }

  get isUserAdmin(): boolean {
    return this.#user.isAdmin;
  }

  get isUserBranchManager(): boolean {
    return this.#user.isUserBranchManager;
  }

  get isUserBranchMember(): boolean {
    return this.#user.isMemberOfBranch;
  }

  get isUserCustomerManager(): boolean {
    return this.#user.isManagerOfCustomer;
  }

  get isUserCustomerMember(): boolean {
    return this.isUserBranchMember || this.#user.isMemberOfCustomer;
  }

  get isUserTruckerManager(): boolean {
    return this.isUserBranchMember || this.#user.isManagerMemberOfTrucker;
  }

  get isUserTruckerCustomerTruckerManager(): boolean {
    return this.isUserAdmin || this.#user.isManagerOfTruckerCustomerTrucker;
  }

  get canUserViewCustomerInvoice(): boolean {
    return this.isUserBranchMember || this.isUserTruckerCustomerTruckerManager;
  }

  get canUserViewCustomerShift(): boolean {
    return this.isUserCustomerMember || this.isUserTruckerCustomerTruckerManager;
  }

  get canUserViewTruckerShift(): boolean {
    return (
      this.isUserBranchMember || this.#user.isMemberOfTrucker || this.#user.isManagerOfTruckerCustomerTrucker
    );
  }

  get canUserReviewPlan(): boolean {
    return this.isUserCustomerMember || this.isUserTruckerCustomerTruckerManager;
  }

  get canUserViewTender(): boolean {
    return this.isUserBranchMember || this.isUserTruckerCustomerTruckerManager;
  }

  get isBuyerOfCustomerTender(): boolean {
    return Boolean(this.host.currentUserCanApprove);
  }

  get isSellerOfTruckerTender(): boolean {
    return this.isUserTruckerManager;
  }

  get canUserViewCostCodes(): boolean {
    return Boolean(this.host.currentUserCanApprove);
  }

  get canUserViewSummaryFinancials(): boolean {
    return this.isUserBranchMember;
  }

  get canUserViewFinancials(): boolean {
    return (
      this.isUserTruckerManager || this.isUserCustomerManager || this.isUserTruckerCustomerTruckerManager
    );
  }
}
