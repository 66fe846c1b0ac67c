import { cached } from '@core/reactive/cached';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import { AsyncCheck } from './async-check';
import { type Findings, ValidationState, mergeFindings } from './findings';
import { type Rule, type Rules, type Verdict, isBlankValue } from './rule';

type FirstSegment<Path> = Path extends `${infer First}.${string}` ? First : Path;

/**
 * Declares the rules of a record or a plain object, by attribute name or dotted path. `rules` runs again when a value that it has
 * read changes, so it can contain conditions.
 */
export function validations<Attribute extends string>(
  model: NoInfer<Record<FirstSegment<Attribute>, unknown>>,
  rules: () => { [Name in Attribute]?: Rules },
): Validations {
  return new Validations(model, rules);
}

export function validationsOf(model: unknown): Validations | undefined {
  const found = readPath(model, 'validations');

  return found instanceof Validations ? found : undefined;
}

export class Validations extends ValidationState {
  private readonly attributes = new Map<string, AttributeValidations>();

  constructor(
    readonly model: object,
    private readonly declare: () => Partial<Record<string, Rules>>,
  ) {
    super();
  }

  @cached get rules(): Partial<Record<string, Rules>> {
    return this.declare();
  }

  get validatableAttributes(): string[] {
    return Object.keys(this.rules);
  }

  /** Returns the result of one attribute's rules. An attribute without rules is valid. */
  attr(name: string): AttributeValidations {
    const attribute = this.attributes.get(name) ?? new AttributeValidations(this, name);
    this.attributes.set(name, attribute);

    return attribute;
  }

  /** Waits until all checks have ended, and returns whether everything is valid. */
  validate(): Run<boolean> {
    return spawn(this, function* () {
      yield* waitUntil(() => !this.isValidating);
      return this.isValid;
    });
  }

  /** `visited` prevents an endless loop: two related records may each validate the other. */
  examine(visited: readonly Validations[]): Findings {
    return mergeFindings(
      this.validatableAttributes.map((name) => this.attr(name).examine([...visited, this])),
    );
  }

  @cached protected get findings(): Findings {
    return this.examine([]);
  }
}

export class AttributeValidations extends ValidationState {
  private readonly asyncChecks = new Map<number, AsyncCheck>();

  constructor(
    private readonly whole: Validations,
    readonly name: string,
  ) {
    super();
  }

  get rules(): Rule[] {
    return this.declared.filter((rule) => rule !== undefined);
  }

  get isRequired(): boolean {
    return this.rules.some(
      ({ type, options }) =>
        (type === 'presence' || type === 'belongs-to') && !options.isWarning && !options.allowBlank,
    );
  }

  /**
   * Stops at the first rule that fails or is still being checked. So the user sees one message at a time, and
   * no needless requests are sent.
   */
  examine(visited: readonly Validations[]): Findings {
    const value = readPath(this.whole.model, this.name);
    const relatedId = value == null ? readPath(this.whole.model, `${this.name}Id`) : undefined;
    const found: Findings[] = [];

    for (const [place, rule] of this.declared.entries()) {
      if (!rule || (rule.options.allowBlank && isBlankValue(value))) continue;

      const verdict =
        'check' in rule ? rule.check(value, relatedId) : this.asyncCheckAt(place).verdictOn(rule, value);
      const isNested = verdict === true && 'check' in rule && rule.isNested;
      const findings = isNested ? examineRelated(value, visited) : this.findingsFrom(rule, verdict);

      if (rule.options.isWarning) {
        found.push({ errors: [], warnings: [...findings.errors, ...findings.warnings], isValidating: false });
      } else {
        found.push(findings);
        if (findings.errors.length > 0 || findings.isValidating) break;
      }
    }

    return mergeFindings(found);
  }

  @cached protected get findings(): Findings {
    return this.examine([this.whole]);
  }

  /** Keeps the places of skipped rules, because asynchronous checks are found by their rule's place. */
  private get declared(): (Rule | undefined)[] {
    return [this.whole.rules[this.name]].flat().map((rule) => rule || undefined);
  }

  private asyncCheckAt(place: number): AsyncCheck {
    const check = this.asyncChecks.get(place) ?? new AsyncCheck(this.whole.model);
    this.asyncChecks.set(place, check);

    return check;
  }

  private findingsFrom({ type }: Rule, verdict: Verdict | undefined): Findings {
    return {
      errors: typeof verdict === 'string' ? [{ attribute: this.name, type, message: verdict }] : [],
      warnings: [],
      isValidating: verdict === undefined,
    };
  }
}

function examineRelated(value: unknown, visited: readonly Validations[]): Findings {
  const related = [value]
    .flat()
    .filter((each) => readPath(each, 'isDeleted') !== true)
    .flatMap((each) => validationsOf(each) ?? [])
    .filter((each) => !visited.includes(each));

  return mergeFindings(related.map((each) => each.examine(visited)));
}

function readPath(model: unknown, path: string): unknown {
  return path
    .split('.')
    .reduce(
      (held, key): unknown => (typeof held === 'object' && held ? Reflect.get(held, key) : undefined),
      model,
    );
}
