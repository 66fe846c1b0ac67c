import type { LinkTarget } from '@core/router/link-target';
import { lightCopy } from '@data/records/record';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';

/** Fewer digits than this would match half of the phone book. */
const MIN_PHONE_DIGITS = 8;

const digitsOf = (text: Maybe<string>) => text?.replace(/\D/g, '') ?? '';

/** A user as a search finds them. */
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

  /** `text` is in lower case, without spaces. */
  matches(text: string): boolean {
    const digits = digitsOf(text);

    return (
      [this.name?.replaceAll(' ', ''), this.emailAddress].some((each) => containsText(each, text)) ||
      (digits.length >= MIN_PHONE_DIGITS && digitsOf(this.mobileNumber).endsWith(digits))
    );
  }
}
