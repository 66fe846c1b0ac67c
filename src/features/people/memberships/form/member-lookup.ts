import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Membership } from '@records/memberships/membership';
import { isEmailAddress, isPhoneNumber } from '@records/users/contact-methods';
import { findUser } from '@records/users/find-user';
import type { User } from '@records/users/user';
import { membershipChanged } from '../membership-changed';

const TYPING_PAUSE = 500;

export type Contact = 'emailAddress' | 'mobileNumber';

/**
 * Finds the person for a new membership by the typed address or number. If no user has them, `person` is saved as a new user. If
 * the user goes on typing, the search starts again.
 */
export class MemberLookup extends ViewState<{ membership: Membership; person: User }> {
  @tracked private accessor matches: Partial<Record<Contact, User | null>> = {};

  /** True if the search found a user only after the click on Save. After a typing error, that may be a stranger. */
  @tracked accessor isFoundLate = false;

  private readonly lookups = {
    emailAddress: task(this, { policy: 'restartable' }, () => this.lookUp('emailAddress')),
    mobileNumber: task(this, { policy: 'restartable' }, () => this.lookUp('mobileNumber')),
  };

  get foundUser(): User | null {
    return this.matches.emailAddress ?? this.matches.mobileNumber ?? null;
  }

  get isSearchingForExistingUser(): boolean {
    return Object.values(this.lookups).some(({ isRunning }) => isRunning);
  }

  /** True if the address belongs to one user, and the number to another. */
  get isAmbiguous(): boolean {
    const { emailAddress, mobileNumber } = this.matches;

    return !!emailAddress && !!mobileNumber && emailAddress !== mobileNumber;
  }

  type(contact: Contact, text: string): void {
    this.props.person[contact] = text || null;
    this.isFoundLate = false;
    this.setMatch(contact, null);
    this.lookups[contact].start();
  }

  /** Searches again just before the save, because a colleague may have added the same person. */
  *lookAgain(): Flow {
    const shownUser = this.foundUser;
    yield* waitUntil(() => !this.isSearchingForExistingUser);

    if (!this.foundUser && this.props.person.isNew) {
      yield* this.find('emailAddress');
      yield* this.find('mobileNumber');
    }
    this.isFoundLate = !!this.foundUser && this.foundUser !== shownUser;
  }

  /** Saves a copy of the membership, because the form drops its own when the user leaves it. */
  *save(): Flow<Membership> {
    const { membership, person } = this.props;
    const { organization } = membership;
    const user = this.foundUser ?? person;
    const values = { ...typedValuesOf(membership), organization, user };

    // A new person may have been saved in an earlier try. Then only the membership is missing.
    if (user === person && person.hasDirtyAttributesOrRelationships) yield* person.save();

    const saved = yield* saveValues(this.use(Store).create(membership.modelName as 'membership'), values);
    membershipChanged(saved);
    return saved;
  }

  private *lookUp(contact: Contact): Flow {
    yield* sleep(TYPING_PAUSE);
    yield* this.find(contact);
  }

  private *find(contact: Contact): Flow {
    const { emailAddress, mobileNumber, mobileNumberWithPrefix } = this.props.person;

    if (contact === 'emailAddress' && isEmailAddress(emailAddress)) {
      this.setMatch(contact, yield* findUser(this.app, 'email_address', emailAddress));
    } else if (contact === 'mobileNumber' && isPhoneNumber(mobileNumber)) {
      this.setMatch(contact, yield* findUser(this.app, 'mobile_number', mobileNumberWithPrefix));
    }
  }

  private setMatch(contact: Contact, user: User | null): void {
    this.matches = { ...this.matches, [contact]: user };
    this.props.membership.user = this.foundUser ?? this.props.person;
  }
}

function typedValuesOf(membership: Membership): object {
  const edits = Object.entries(membership.changedAttributes());

  return Object.fromEntries(edits.map(([name, [, edited]]) => [name, edited]));
}
