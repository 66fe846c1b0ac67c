import type { Flow } from '@core/tasks/run';

/** `true` when the value is fine, else what to tell the user. */
export type Verdict = true | string;

export interface RuleOptions {
  /** Replaces the rule's own text. "{description}" and the rule's options, such as "{gt}", are filled in. */
  message?: string;
  /** Names the field in the rule's text, in place of "This field". */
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
  /** `relatedId` is the id of a to-one relationship, which is known even when its record is not loaded. */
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

/** The rules of one attribute. Anything falsy is skipped, so a condition is `this.isHourly && validates.presence()`. */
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
