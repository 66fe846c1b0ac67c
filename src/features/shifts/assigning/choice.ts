import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValidValues } from '@data/persistence/save-values';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { Shift } from '../frame/shift';
import { type Engagements, engagementsOf, expectNoNewWork, type FleetDay, isFree } from './engagements';
import { loadFleetDay } from './fleet-day';
import { askToHandOver, type HandOver, reopenCheckIn } from './hand-over';
import { OverlappingShiftsForShift } from './overlapping-shifts-for-shift';
import { replacingDrafts } from './replacing-drafts';

export interface ChoiceProps {
  /** A working shift. */
  shift: Shift;
  /** A screen whose address says whether busy candidates are hidden. */
  screen?: { filterUnassigned: boolean };
}

export interface Candidate {
  id: string;
  label: string;
  detail: Maybe<string>;
  /** The candidate's other shifts on that day, and its absences during the shift. */
  engagements: Engagements<Shift>;
  /** Whether a driver has lately hauled for the job. */
  isKnown?: boolean;
  /** Whether a driver has refused this shift. */
  hasRefused?: boolean;
}

export type Suggestion = Pick<Candidate, 'id' | 'label' | 'engagements'>;

type Field = 'sellerOperationsContactId' | 'trailerId';

/**
 * The choice of a shift's driver or trailer. A driver suggests the usual trailers, and a trailer the usual drivers. A
 * suggestion can be saved along with the choice.
 */
export abstract class Choice<Options> extends ViewState<ChoiceProps> {
  protected abstract readonly ownField: Field;
  protected abstract readonly partnerField: Field;
  protected readonly saveQuery: Query | undefined = undefined;

  /** Undefined until the user has picked somebody, or has removed the present choice. */
  @tracked private accessor pickedId: string | null | undefined;
  @tracked accessor suggestedId: string | undefined;
  @tracked private accessor isHidingBusy = true;
  @tracked accessor searchQuery = '';
  private handOver: HandOver = 'replaced';

  readonly options = computedTask(
    this,
    () => this.props.shift,
    (shift) => this.loadOptions(shift),
  );

  protected abstract loadOptions(shift: Shift): Flow<Options>;
  /** Loads the chosen driver or trailer again, with the trailers or drivers that it usually works with. */
  protected abstract loadPartners(id: string): Run<unknown>;
  /** Returns the candidates that match the search words and may take the shift, busy or not, in the order of the list. */
  protected abstract matching(words: readonly string[]): Candidate[];
  abstract get chosenLabel(): Maybe<string>;
  /** Whether the trucker has no drivers, or no trailers in service. A new trucker has neither. */
  abstract get hasNone(): boolean;
  abstract get suggestions(): Suggestion[];

  /** A warning about the candidates. */
  get note(): string | undefined {
    return undefined;
  }

  get chosenId(): Maybe<string> {
    return this.pickedId === undefined ? this.props.shift[this.ownField] : this.pickedId;
  }

  get filterUnassigned(): boolean {
    return this.props.screen?.filterUnassigned ?? this.isHidingBusy;
  }

  set filterUnassigned(isOn: boolean) {
    if (this.props.screen) this.props.screen.filterUnassigned = isOn;
    else this.isHidingBusy = isOn;
  }

  get needsSaving(): boolean {
    return this.pickedId !== undefined || this.suggestedId !== undefined;
  }

  private get searchWords(): string[] {
    return this.searchQuery.toLowerCase().split(' ').filter(Boolean);
  }

  get candidates(): Candidate[] {
    const matches = this.matching(this.searchWords);
    return this.filterUnassigned ? matches.filter(({ engagements }) => isFree(engagements)) : matches;
  }

  private readonly loadPartnersTask = task(this, { policy: 'restartable' }, (id: string) =>
    orIfFailed(this.loadPartners(id), undefined),
  );

  /** Picks a candidate, or none. This removes the suggestion that belonged to the former choice. */
  readonly select = (id: string | null): void => {
    this.pickedId = id;
    this.suggestedId = undefined;
    if (id) this.loadPartnersTask.start(id);
  };

  /** Asks before a driver under way is replaced, and returns whether to save. Give this to the form as `beforeValidate`. */
  *confirm(): Flow<boolean> {
    this.handOver = this.needsSaving ? yield* askToHandOver(this, this.props.shift, this.values) : 'replaced';
    return this.handOver !== 'kept';
  }

  *save(): Flow {
    if (!this.needsSaving) return this.expectNobodyElseTyped();
    yield* this.expectPickedIsFree();
    if (typeof this.handOver === 'function') return yield* this.handOver();

    const { shift } = this.props;
    const { sellerOperationsContactId: formerId } = shift;
    // Sends the choice even if it was on the shift when the dialog was opened. A colleague may have replaced it since.
    yield* saveValidValues(shift, replacingDrafts(shift, this.values), { ...this.saveQuery });
    yield* reopenCheckIn(this, shift, formerId);
  }

  /** Fails if the user has only typed a name. Otherwise, they would believe that this driver has the shift now. */
  private expectNobodyElseTyped(): void {
    const present = this.chosenLabel?.toLowerCase().split(' ');
    if (!this.searchWords.every((word) => present?.includes(word)))
      throw refusal('Nothing was chosen yet. Press a row of the list.');
  }

  /** Fails if a colleague has given the driver or the trailer other work since the list was loaded, for example during a call. */
  private *expectPickedIsFree(): Flow {
    const { pickedId: id } = this;
    if (!id) return;

    const { shift } = this.props;
    const kind = this.ownField === 'trailerId' ? 'trailer' : 'user';
    const known = this.matching([]).find((candidate) => candidate.id === id)?.engagements;
    const load = this.use(OverlappingShiftsForShift).getAllForOrganization.perform(shift);
    const day = { startAt: shift.startAt, shifts: yield* orIfFailed(load, []), absences: [] };
    try {
      expectNoNewWork(engagementsOf(kind, { id }, day), known, kind === 'user' ? 'driver' : kind);
    } catch (failure) {
      this.options.retry();
      throw failure;
    }
  }

  private get values() {
    return {
      ...(this.pickedId !== undefined && { [this.ownField]: this.pickedId }),
      ...(this.suggestedId && { [this.partnerField]: this.suggestedId }),
    };
  }

  protected *loadDay(shift: Shift, truckerId: Maybe<string>): Flow<FleetDay<Shift>> {
    const { getAllForOrganization } = this.use(OverlappingShiftsForShift);
    return yield* loadFleetDay(this, truckerId, shift, () => getAllForOrganization.perform(shift));
  }

  /** The trailer classes that suit the shift. An empty list allows any class. Undefined means that the classes could not be read. */
  protected loadClassifications(
    shift: Shift,
  ): Run<readonly RecordOf<'trailer-classification'>[] | undefined> {
    return spawn(this, () => orIfFailed(shift.calculateValidTrailerClassificationsTask.perform(), undefined));
  }

  protected get store(): Store {
    return this.use(Store);
  }
}

/** Returns the last partner first, then the most frequent ones. */
export function usualPartners<Entry extends { id: number | string }>(
  statistics: Maybe<{ previous: Entry | null; frequencies: readonly (Entry & { count: number })[] }>,
): Entry[] {
  const entries = compact<Entry>([
    statistics?.previous,
    ...sortByDescending(statistics?.frequencies, ({ count }) => count),
  ]);
  return uniqBy(entries, ({ id }) => String(id));
}
