import type { Flow } from '@core/tasks/run';

/** `true` if the value is valid. Otherwise, the text for the user. */
export type Verdict = true | string;

export interface RuleOptions {
  /** Replaces the rule's own text. "{description}" and the rule's options, such as "{gt}", are replaced by their values. */
  message?: string;
  /** The field's name in the rule's text. By default, "This field". */
  description?: string;
  allowBlank?: boolean;
  /** A failure is shown but does not stop a save. */
  isWarning?: boolean;
}

interface RuleBase {
  readonly type: string;
  readonly options: RuleOptions;
}

export interface ImmediateRule extends RuleBase {
  /** `relatedId` is the id of a to-one relationship. It is known even if the related record is not loaded. */
  readonly check: (value: unknown, relatedId: unknown) => Verdict;
  readonly isNested?: boolean;
}

export interface AsyncRule extends RuleBase {
  readonly ask: () => Flow<Verdict>;
  readonly dependsOn: unknown;
  readonly debounce: number;
}

export type Rule = ImmediateRule | AsyncRule;

type Skipped = false | '' | 0 | null | undefined;

/**
 * The rules of one attribute. False, null and undefined are skipped, so you can write `this.isHourly && validates.presence()`.
 */
export type Rules = Rule | Skipped | readonly (Rule | Skipped)[];

export interface ValidationError {
  readonly attribute: string;
  readonly type: string;
  readonly message: string;
}

export function isBlankValue(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() === '';

  return value == null || (Array.isArray(value) && value.length === 0);
}
