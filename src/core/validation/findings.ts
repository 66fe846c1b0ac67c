import type { ValidationError } from './rule';

export interface Findings {
  errors: ValidationError[];
  warnings: ValidationError[];
  /** Whether a check is still running that could make the value invalid. */
  isValidating: boolean;
}

export function mergeFindings(list: readonly Findings[]): Findings {
  return {
    errors: list.flatMap(({ errors }) => errors),
    warnings: list.flatMap(({ warnings }) => warnings),
    isValidating: list.some(({ isValidating }) => isValidating),
  };
}

/** The result of an object's rules, or of one attribute's. Views can observe it. */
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

  /** False until all checks have ended. */
  get isValid(): boolean {
    return !this.isInvalid && !this.isValidating;
  }
}
