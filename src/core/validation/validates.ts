import type { Flow } from '@core/tasks/run';
import { type AsyncRule, type ImmediateRule, type RuleOptions, type Verdict, isBlankValue } from './rule';

const BLANK = "{description} can't be blank";

const FORMATS = {
  email: {
    pattern: /^[^\s@]+@(?:[^\s@.]+\.)+[^\s@.]+$/,
    text: '{description} must be a valid email address',
  },
  phone: {
    pattern:
      /^(?:\+?1[\s./-]*)?(?:\(\d{3}\)|\d{3})[\s./-]*\d{3}[\s./-]*\d{4}(?:\s*(?:#|x\.?|ext\.?|extension)\s*\d+)?\s*$/i,
    text: '{description} must be a valid phone number',
  },
  url: {
    pattern: /^(?:https?:\/\/)?(?:[\w-]+\.)+[\w-]+(?::\d+)?(?:[/?#]\S*)?$/i,
    text: '{description} must be a valid url',
  },
};

/** Null means that there is no limit. */
type Bound = number | null | undefined;

interface NumberOptions extends RuleOptions, Partial<Record<'gt' | 'gte' | 'lt' | 'lte', Bound>> {
  allowString?: boolean;
  integer?: boolean;
}

type FormatOptions = RuleOptions & ({ type: keyof typeof FORMATS } | { regex: RegExp });

interface AsyncOptions extends Pick<RuleOptions, 'allowBlank' | 'isWarning'> {
  /** The check runs again when this value, list or plain object changes. It always runs again when the attribute changes. */
  dependsOn?: unknown;
  /** How many milliseconds to wait after a change before the check runs. */
  debounce?: number;
}

/**
 * The standard rules. They share one object, because `number` and `belongsTo` are also functions that declare a record's fields.
 */
export const validates = {
  presence: (options: RuleOptions = {}) =>
    rule('presence', options, (value, relatedId) => !isBlankValue(value ?? relatedId) || BLANK),

  number: (options: NumberOptions = {}) => rule('number', options, (value) => checkNumber(value, options)),

  length: (options: RuleOptions & { max: number }) =>
    rule(
      'length',
      options,
      (value) =>
        textOf(value).length <= options.max || '{description} is too long (maximum is {max} characters)',
    ),

  format(options: FormatOptions) {
    const { pattern, text } =
      'type' in options
        ? FORMATS[options.type]
        : { pattern: options.regex, text: '{description} is invalid' };

    return rule('format', options, (value) => textOf(value).search(pattern) >= 0 || text);
  },

  inclusion: (options: RuleOptions & { in: readonly unknown[] }) =>
    rule(
      'inclusion',
      options,
      (value) => options.in.includes(value) || '{description} is not included in the list',
    ),

  /** The related record must exist and be valid itself. */
  belongsTo: (options: RuleOptions = {}): ImmediateRule => ({
    ...validates.presence(options),
    type: 'belongs-to',
    isNested: true,
  }),

  hasMany: (options: RuleOptions = {}): ImmediateRule => ({
    ...rule('has-many', options, () => true),
    isNested: true,
  }),

  /** A custom rule. It runs again when a value that it has read changes. Its text is shown unchanged. */
  inline: (
    check: () => Verdict,
    options: Pick<RuleOptions, 'allowBlank' | 'isWarning'> = {},
  ): ImmediateRule => ({
    type: 'inline',
    options,
    check,
  }),

  /** A rule that needs a request. If the server cannot answer, the field counts as valid, and the save decides. */
  async: ({ dependsOn, debounce = 0, ...options }: AsyncOptions, ask: () => Flow<Verdict>): AsyncRule => ({
    type: 'async',
    options,
    ask,
    dependsOn,
    debounce,
  }),
};

function rule(type: string, options: RuleOptions, check: ImmediateRule['check']): ImmediateRule {
  return {
    type,
    options,
    check(value, relatedId) {
      const verdict = check(value, relatedId);

      return verdict === true || fillIn(options.message ?? verdict, options);
    },
  };
}

function fillIn(template: string, options: RuleOptions): string {
  const values: Record<string, unknown> = { ...options, description: options.description ?? 'This field' };

  return template.replaceAll(/\{(\w+)\}/g, (whole, name: string) =>
    name in values ? textOf(values[name]) : whole,
  );
}

function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

function checkNumber(value: unknown, { allowString, integer, gt, gte, lt, lte }: NumberOptions): Verdict {
  const number = allowString && typeof value === 'string' && value.trim() !== '' ? Number(value) : value;

  if (typeof number !== 'number' || !Number.isFinite(number)) return '{description} must be a number';
  if (integer && !Number.isInteger(number)) return '{description} must be an integer';
  if (gt != null && number <= gt) return '{description} must be greater than {gt}';
  if (gte != null && number < gte) return '{description} must be greater than or equal to {gte}';
  if (lt != null && number >= lt) return '{description} must be less than {lt}';
  if (lte != null && number > lte) return '{description} must be less than or equal to {lte}';

  return true;
}
