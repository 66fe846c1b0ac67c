import { isBlank } from '@lib/values/presence';

interface TruthyOptions {
  truthyValues?: readonly unknown[];
  falsyValues?: readonly unknown[];
  isZeroFalsy?: boolean;
}

const TRUTHY_VALUES = [true, 'true'];
const FALSY_VALUES = [false, 'false', 'undefined', 'null'];

/** Reads a flag that may have become text on the way. It returns undefined for a blank value, and any other value unchanged. */
export function truthy<T>(value: T, options: TruthyOptions = {}): T | boolean | undefined {
  const { truthyValues = TRUTHY_VALUES, falsyValues = FALSY_VALUES, isZeroFalsy = false } = options;

  if (isBlank(value)) return undefined;
  if (truthyValues.some((candidate) => candidate === value)) return true;
  if (falsyValues.some((candidate) => candidate === value)) return false;
  return isZeroFalsy && (value === 0 || value === '0') ? false : value;
}
