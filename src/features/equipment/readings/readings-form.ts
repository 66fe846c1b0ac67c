import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { failuresOf } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Day, dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { instantAt, type TimeOfDay, timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { localStorageProperty } from '@platform/storage/local-storage-property';
import { UnitOptions } from '@records/option-lists/unit-options';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import { Changes } from '@ui/forms/changes';
import { isOfKind, type Reading, READING_KINDS, type ReadingKind, type ReadTractor } from './readings';

export interface ReadingsFormProps {
  driverDayId: Maybe<string>;
  tractorId: Maybe<string>;
  /** The tractors that the driver had on that day. */
  tractors: readonly ReadTractor[];
  timeZoneId: Zone;
  /** When the work of the driver's day began. */
  workStartAt: Maybe<Date>;
  /** The first time at which a new reading can be: when the driver's day began, or the minute after its last reading. */
  earliestAt?: Maybe<Date>;
  /** The readings that the form edits. Empty for new ones. */
  readings: readonly Reading[];
  /** The state where the tractor was when it was last read. */
  lastStateCode?: Maybe<string>;
}

/** Returns the present time. For a day that is over, returns a time on that day. Otherwise, the reading would count on today. */
function proposedTime(earliestAt: Maybe<Date>, now: Date): Date {
  return earliestAt && earliestAt < addHours(now, -MAX_WORK_HOURS) ? earliestAt : now;
}

/** The odometer's or the fuel's part of the form. */
class ReadingEntry {
  @tracked accessor value: number | null;
  @tracked private accessor chosenUnitId: string | null;
  readonly changes: Changes<Pick<ReadingEntry, 'value' | 'unitOfMeasureId'>>;

  constructor(
    readonly kind: ReadingKind,
    public reading: Reading | undefined,
    private readonly options: UnitOptions,
  ) {
    this.value = reading?.value ?? null;
    this.chosenUnitId = reading?.unitOfMeasureId ?? null;
    this.changes = Changes.of(this, ['value', 'unitOfMeasureId']);
  }

  /**
   * The usual units. If the server does not have them under these abbreviations, this is every unit, and the user must choose.
   */
  get units(): Loadable<readonly RecordOf<'unit-of-measure'>[]> {
    return mapLoadable(this.options.unitsOfMeasure, (units) =>
      this.usualUnits.length > 0 ? this.usualUnits : units,
    );
  }

  get unitOfMeasureId(): string | null {
    return this.chosenUnitId ?? this.usualUnits[0]?.id ?? null;
  }

  set unitOfMeasureId(id: string | null) {
    this.chosenUnitId = id;
  }

  private get usualUnits(): RecordOf<'unit-of-measure'>[] {
    const units = this.options.unitsOfMeasure.value ?? [];

    return compact(
      this.kind.units.map((wanted) =>
        units.find(({ abbreviation }) => abbreviation?.toLowerCase() === wanted),
      ),
    );
  }

  get isLeftOut(): boolean {
    return !this.reading && this.value === null;
  }

  readonly validations: Validations = validations(this, () => ({
    value: !this.isLeftOut && validates.number({ gte: 0 }),
    unitOfMeasureId: !this.isLeftOut && validates.presence({ description: 'Unit' }),
  }));
}

/** Edits the odometer and the fuel reading of one time. Both have the same day, time and state. */
export class ReadingsForm extends ViewState<ReadingsFormProps> {
  private readonly reference = this.props.readings[0];
  private readonly proposedAt = proposedTime(this.props.earliestAt, this.use(Clock).now());

  @tracked accessor readAt = this.storedTime ?? this.proposedAt;

  /** The state of the last reading on this device. The next one was most likely taken in the same state. */
  @localStorageProperty('lastTractorReadingStateCode') private accessor storedStateCode!: Maybe<string>;
  @tracked accessor stateCode: Maybe<string> = this.reference
    ? this.reference.stateCode
    : (this.props.lastStateCode ?? this.storedStateCode);

  /** The tractor that was read. For a new reading, the form proposes the driver's present one. */
  @tracked accessor tractorId = this.props.tractorId;

  private readonly changes = Changes.of(this, ['readingOn', 'readingTime', 'stateCode', 'tractorId']);

  readonly entries = READING_KINDS.flatMap((kind) => {
    const held = this.props.readings.filter((reading) => isOfKind(reading, kind));

    return (held.length > 0 ? held : [undefined]).map(
      (reading) => new ReadingEntry(kind, reading, this.use(UnitOptions)),
    );
  });

  readonly validations: Validations = validations(this, () => ({
    stateCode: validates.presence({ description: 'State' }),
    entries: [
      validates.inline(
        () => this.entries.some(({ isLeftOut }) => !isLeftOut) || 'Enter the odometer, the fuel or both.',
      ),
      validates.hasMany(),
    ],
  }));

  get readingOn(): Day {
    return dayOf(this.readAt, this.props.timeZoneId);
  }

  get readingTime(): TimeOfDay {
    return timeOf(this.readAt, this.props.timeZoneId);
  }

  private get storedTime(): Date | undefined {
    const { readingOn, readingTime } = this.reference ?? {};
    return readingOn && readingTime ? instantAt(readingOn, readingTime, this.props.timeZoneId) : undefined;
  }

  *save(): Flow {
    const saves = this.entries
      .filter(({ isLeftOut }) => !isLeftOut)
      .map((entry) => this.saveEntryTask.perform(entry));
    const failures = yield* failuresOf(saves);

    if (failures.length > 0) throw new ServerError(errorObjectsOf(failures));
    this.storedStateCode = this.stateCode;
  }

  /** Saves one reading, and remembers its record. Otherwise, a second try would add the reading again. */
  private readonly saveEntryTask = task(this, function* (entry: ReadingEntry): Flow {
    const { driverDayId } = this.props;
    const reading: Reading = entry.reading ?? this.use(Store).create(entry.kind.type, { driverDayId });
    const values = { ...this.changes.to(reading), ...entry.changes.to(reading) };

    entry.reading = yield* saveValues(reading, values, { include: 'unit-of-measure' });
  });
}
