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

/** What an object and each of its attributes alike tell a form. Everything is live. */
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

  /** Neither valid nor invalid while a verdict is out. */
  get isValid(): boolean {
    return !this.isInvalid && !this.isValidating;
  }
}
