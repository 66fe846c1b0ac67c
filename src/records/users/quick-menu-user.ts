import type { LinkTarget } from '@core/router/link-target';
import { lightCopy } from '@data/records/record';
import { digitsOf } from '@lib/text/digits-of';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';

/** A search with fewer digits would find too many numbers. */
const MIN_PHONE_DIGITS = 8;

export class QuickMenuUser extends lightCopy('quick-menu.search', 'user', [
  'name',
  'mobileNumber',
  'emailAddress',
]) {
  get title(): Maybe<string> {
    return this.name;
  }

  get link(): LinkTarget {
    return { to: 'browse.users.show', params: { user_id: this.id } };
  }

  /** Whether all fields are loaded. Some searches load only the name, and then the user cannot be found by number or address. */
  get isWhole(): boolean {
    return this.mobileNumber !== undefined && this.emailAddress !== undefined;
  }

  /** Whether the user's name, address or number matches a search. Pass `text` in lower case and without spaces. */
  matches(text: string): boolean {
    const digits = digitsOf(text);

    return (
      [this.name?.replaceAll(' ', ''), this.emailAddress].some((each) => containsText(each, text)) ||
      (digits.length >= MIN_PHONE_DIGITS && digitsOf(this.mobileNumber).endsWith(digits))
    );
  }
}
