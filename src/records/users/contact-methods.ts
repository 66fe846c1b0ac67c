import { validates } from '@core/validation/validates';
import { digitsOf } from '@lib/text/digits-of';
import type { Maybe } from '@lib/values/presence';

export const contactMethods = [
  { value: 'mobile_number', label: 'Mobile number' },
  { value: 'email_address', label: 'Email address' },
] as const;

export type ContactMethod = (typeof contactMethods)[number]['value'];

export const contactMethodRules = () => [
  validates.presence(),
  validates.inclusion({ in: contactMethods.map(({ value }) => value) }),
];

/** Whether this is an e-mail address. It must end with a domain such as ".com". */
export function isEmailAddress(text: Maybe<string>): boolean {
  return (
    validates.format({ type: 'email' }).check(text, undefined) === true && /\.[^.]{2,}$/.test(text ?? '')
  );
}

export function isPhoneNumber(text: Maybe<string>): boolean {
  return validates.format({ type: 'phone' }).check(text, undefined) === true;
}

/** Adds the country code to a North American number: "+13125550101". Any other text stays the same. */
export function withCountryPrefix(number: Maybe<string>): Maybe<string> {
  const digits = /^1?(\d{10})$/.exec(digitsOf(number))?.[1];
  return digits && isPhoneNumber(number) ? `+1${digits}` : number;
}
