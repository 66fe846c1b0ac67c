import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { isSameJson } from '@core/store/is-same-json';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { Masking } from '@data/masking/masking';
import { saveValues } from '@data/persistence/save-values';
import { without } from '@lib/lists/membership';
import type { Numeric } from '@lib/numbers/parse-number';
import { randomId } from '@lib/text/random-id';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import type { TruckerConfig, VehiclesPattern } from '@records/ticket-imports/truckers-config';
import { Changes } from '@ui/forms/changes';
import { applyPattern, patternProblem } from './vehicle-pattern';

export function truckerNameOf(app: App, { id, companyName }: TruckerConfig): string {
  return app.use(Masking).shown('company-name', companyName) ?? `Trucker #${id}`;
}

export type TicketReportType = RecordOf<'ticket-report-type'>;

/** An example for a pattern: a vehicle number as a report writes it, and the number that the pattern must return. */
export class ExampleDraft {
  readonly key = randomId();
  @tracked accessor input: string;
  @tracked accessor output: string;

  constructor(
    private readonly pattern: PatternDraft,
    { input, output } = { input: '', output: '' },
  ) {
    this.input = input;
    this.output = output;
  }

  get isValid(): boolean {
    return this.pattern.apply(this.input).vehicle === this.output && this.output !== '';
  }
}

export class PatternDraft {
  readonly key = randomId();
  @tracked accessor name: string;
  @tracked accessor pattern: string;
  @tracked accessor normalization: string;
  @tracked accessor examples: readonly ExampleDraft[];
  /** A vehicle number on which the user tries the pattern. It is not saved. */
  @tracked accessor testInput = '';

  readonly validations: Validations = validations(this, () => ({
    name: validates.presence(),
    pattern: [validates.presence(), validates.inline(() => patternProblem(this.pattern) ?? true)],
  }));

  constructor(saved?: VehiclesPattern) {
    this.name = saved?.name ?? '';
    this.pattern = saved?.pattern ?? '';
    this.normalization = saved?.normalization ?? '';
    this.examples = (saved?.examples ?? []).map((example) => new ExampleDraft(this, example));
  }

  addExample(): void {
    this.examples = [...this.examples, new ExampleDraft(this)];
  }

  removeExample(example: ExampleDraft): void {
    this.examples = without(this.examples, example);
  }

  apply(input: string): { vehicle?: string; problem?: string } {
    return applyPattern(this, input);
  }

  get value(): VehiclesPattern {
    return {
      name: this.name,
      pattern: this.pattern,
      normalization: this.normalization,
      examples: this.examples
        .filter(({ input }) => input.trim())
        .map(({ input, output }) => ({ input, output })),
    };
  }
}

export interface NamedTrucker {
  readonly id: Numeric;
  readonly companyName?: Maybe<string>;
}

interface Props {
  type: TicketReportType;
  /** The entry to edit. Without it, the form makes a new one. */
  config?: TruckerConfig;
}

/** The form of a trucker's patterns in one report type. The report type changes only after a successful save. */
export class TruckerConfigDraft extends ViewState<Props> {
  private readonly saved: NamedTrucker | null = this.props.config
    ? { id: this.props.config.id, companyName: truckerNameOf(this.app, this.props.config) }
    : null;
  @tracked accessor trucker: NamedTrucker | null = this.saved;
  @tracked accessor patterns: readonly PatternDraft[] = this.props.config?.vehiclesPatterns.map(
    (pattern) => new PatternDraft(pattern),
  ) ?? [new PatternDraft()];

  readonly validations: Validations = validations(this, () => ({
    trucker: validates.presence(),
    patterns: validates.hasMany(),
  }));

  private readonly changes = new Changes(() => this.entered);

  private get entered(): TruckerConfig {
    const { config } = this.props;
    const trucker = config && this.trucker === this.saved ? config : this.trucker;

    return {
      id: trucker?.id ?? '',
      companyName: trucker?.companyName ?? undefined,
      vehiclesPatterns: this.patterns.map(({ value }) => value),
    };
  }

  addPattern(): void {
    this.patterns = [...this.patterns, new PatternDraft()];
  }

  removePattern(pattern: PatternDraft): void {
    this.patterns = without(this.patterns, pattern);
  }

  *save(): Flow {
    const { type, config } = this.props;
    if (config && isEmptyObject(this.changes.to(type))) return;

    // After a refused save, the list may have been loaded again. So this starts from the list as it is now, with the changes of
    // colleagues.
    const entries = type.truckersConfig;
    const savedEntry =
      config &&
      (entries.find((each) => isSameJson(each, config)) ?? entries.find(({ id }) => id === config.id));

    yield* saveValues(type, {
      truckersConfig: savedEntry
        ? entries.map((each) => (each === savedEntry ? this.entered : each))
        : [...entries, this.entered],
    });
  }
}
