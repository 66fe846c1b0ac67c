import type { ValidationError } from './rule';

export interface Findings {
  errors: ValidationError[];
  warnings: ValidationError[];
  /** A rule that could still make it invalid has no verdict yet. */
  isValidating: boolean;
}

export function mergeFindings(list: readonly Findings[]): Findings {
  return {
    errors: list.flatMap(({ errors }) => errors),
    warnings: list.flatMap(({ warnings }) => warnings),
    isValidating: list.some(({ isValidating }) => isValidating),
  };
}

/** The observable state of an object's rules, or of one attribute's. */
export abstract class ValidationState {
  protected abstract readonly findings: Findings;

  get errors(): readonly ValidationError[] {
    return this.findings.errors;
  }

  get messages(): string[] {
    return this.errors.map(({ message }) => message);
  }

  get warningMessages(): string[] {
    return this.findings.warnings.map(({ message }) => message);
  }

  get isValidating(): boolean {
    return this.findings.isValidating;
  }

  get isInvalid(): boolean {
    return this.errors.length > 0;
  }

  /** False until all rules have a verdict. */
  get isValid(): boolean {
    return !this.isInvalid && !this.isValidating;
  }
}
