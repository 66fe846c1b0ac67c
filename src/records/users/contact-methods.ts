import { validates } from '@core/validation/validates';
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

/** With a top-level domain of two letters or more. */
export function isEmailAddress(text: Maybe<string>): boolean {
  return (
    validates.format({ type: 'email' }).check(text, undefined) === true && /\.[^.]{2,}$/.test(text ?? '')
  );
}

export function isPhoneNumber(text: Maybe<string>): boolean {
  return validates.format({ type: 'phone' }).check(text, undefined) === true;
}

/** A North American number as the server keeps it: "+13125550101". Any other text is left alone. */
export function withCountryPrefix(number: Maybe<string>): Maybe<string> {
  const digits = /^1?(\d{10})$/.exec(number?.replaceAll(/\D/g, '') ?? '')?.[1];
  return digits && isPhoneNumber(number) ? `+1${digits}` : number;
}
