import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Maybe } from '@lib/values/presence';

/** The fields of a membership that decide about rights. Full records and light copies both have them. */
export interface Standing {
  readonly kind?: Maybe<string>;
  readonly canSeeRatesAsManager?: Maybe<boolean>;
  readonly canSeeRatesAsDriver?: Maybe<boolean>;
  readonly isRateEditor?: Maybe<boolean>;
}

export type FlagsOf<Holder> = {
  [Name in keyof Holder]-?: Holder[Name] extends boolean ? Name : never;
}[keyof Holder];

declare module '@core/router/tree/mount' {
  interface RightRegistry extends Record<Right, true> {}
}

/** The name of a predicate. A list of them is granted when any one holds. */
export type Right = Exclude<FlagsOf<Rights>, 'isDestroyed'>;

/**
 * The rights of one person, by their memberships in a branch, a customer, a trucker and a material supplier. "Manager member of"
 * looks only at the membership itself. "Manager of" also includes people above, such as the branch's managers at a customer.
 */
export abstract class Rights extends Service {
  abstract readonly membershipForBranch: Standing | null;
  abstract readonly membershipForCustomer: Standing | null;
  abstract readonly membershipForTrucker: Standing | null;
  abstract readonly membershipForMaterialSupplier: Standing | null;
  abstract readonly membershipForDeveloper: Standing | null;

  /** False while an administrator is shown as a non-administrator. */
  abstract readonly isAdmin: boolean;
  abstract readonly isActuallyAdmin: boolean;

  /** Whether the person drives for any trucker. */
  abstract readonly isDriver: boolean;

  /** Whether the person manages a customer that works with the trucker. */
  @tracked accessor isManagerOfTruckerCustomerTrucker = false;

  resolve(rights: Maybe<readonly Right[]>): boolean {
    return rights?.some((right) => this[right]) ?? false;
  }

  get isNotAdmin(): boolean {
    return !this.isAdmin;
  }

  get isBranchMembershipNotEmpty(): boolean {
    return this.membershipForBranch !== null;
  }

  /** An administrator counts as a member even while shown as a non-administrator. */
  get isMemberOfBranch(): boolean {
    return this.isBranchMembershipNotEmpty || this.isActuallyAdmin;
  }

  get isNotMemberOfBranch(): boolean {
    return !this.isMemberOfBranch;
  }

  get isManagerMemberOfBranch(): boolean {
    return this.membershipForBranch?.kind === 'manager';
  }

  /** An administrator, or a manager of the branch. False while an administrator's rights are turned off. */
  get isUserBranchManager(): boolean {
    return this.isAdmin || this.isManagerMemberOfBranch;
  }

  get isOperationsMemberOfBranch(): boolean {
    return this.membershipForBranch?.kind === 'operations';
  }

  get isMemberOfCustomer(): boolean {
    return this.membershipForCustomer !== null;
  }

  get isNotMemberOfCustomer(): boolean {
    return !this.isMemberOfCustomer;
  }

  get isManagerMemberOfCustomer(): boolean {
    return this.membershipForCustomer?.kind === 'manager';
  }

  get isOperationsMemberOfCustomer(): boolean {
    return this.membershipForCustomer?.kind === 'operations';
  }

  get isManagerOfCustomer(): boolean {
    return this.isMemberOfBranch || this.isManagerMemberOfCustomer;
  }

  get canProcessInvoiceBatches(): boolean {
    return this.isMemberOfBranch || this.isManagerMemberOfCustomer;
  }

  get isMemberOfTrucker(): boolean {
    return this.membershipForTrucker !== null;
  }

  get isNotMemberOfTrucker(): boolean {
    return !this.isMemberOfTrucker;
  }

  get isManagerMemberOfTrucker(): boolean {
    return this.membershipForTrucker?.kind === 'manager';
  }

  get isOperationsMemberOfTrucker(): boolean {
    return this.membershipForTrucker?.kind === 'operations';
  }

  get isManagerOfTrucker(): boolean {
    return this.isMemberOfBranch || this.isManagerMemberOfTrucker || this.isManagerOfTruckerCustomerTrucker;
  }

  get isMemberOfMaterialSupplier(): boolean {
    return this.membershipForMaterialSupplier !== null;
  }

  get isNotMemberOfMaterialSupplier(): boolean {
    return !this.isMemberOfMaterialSupplier;
  }

  get isManagerMemberOfMaterialSupplier(): boolean {
    return this.membershipForMaterialSupplier?.kind === 'manager';
  }

  get isOperationsMemberOfMaterialSupplier(): boolean {
    return this.membershipForMaterialSupplier?.kind === 'operations';
  }

  get isManagerOfMaterialSupplier(): boolean {
    return this.isMemberOfBranch || this.isManagerMemberOfMaterialSupplier;
  }

  get isMemberOfDeveloper(): boolean {
    return this.membershipForDeveloper !== null;
  }

  get isManagerOfDeveloper(): boolean {
    return this.isMemberOfBranch || this.membershipForDeveloper?.kind === 'manager';
  }

  /** Each trucker chooses which of its drivers see its rates. */
  get canSeeRatesOfTrucker(): boolean {
    return (
      this.isMemberOfBranch ||
      this.isManagerMemberOfTrucker ||
      !this.isDriver ||
      Boolean(this.membershipForTrucker?.canSeeRatesAsDriver)
    );
  }

  get canSeeRatesAsTruckerManager(): boolean {
    return (
      this.isMemberOfBranch ||
      (this.isManagerMemberOfTrucker && Boolean(this.membershipForTrucker?.canSeeRatesAsManager))
    );
  }
}
