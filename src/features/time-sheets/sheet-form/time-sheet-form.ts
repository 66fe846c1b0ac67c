import { errorObjectsOf, refusal, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { expectOpen } from '@data/persistence/expect-open';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { addHours, minutesBetween, startOfMinute } from '@lib/dates/instant';
import { isWithinDayAfter } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { hasEnded } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { followUp } from '@ui/forms/follow-up';
import { type CostCodeShare, costCodeShares, saveCostCodeShares } from './cost-code-shares';
import { type LineItemValues, TimeSheetLineItemForm } from './line-item-form';
import { saveLineItems, storedLineItems } from './save-line-items';
import { hasOnlyPlanned, hoursOfShifts } from './shift-hours';
import { splitAroundJobSiteTimes } from './split-line-items';
import { type Subject, findStartedSheet, subjectOf } from './started-sheet';

type LineItemForm = TimeSheetLineItemForm;

const SAVE_INCLUDES = [
  'subject',
  'time-sheet-cost-code-allocation',
  'time-sheet-line-items',
  'time-sheet-line-items.cost-code',
  'time-sheet-line-items.craft-class',
  'time-sheet-line-items.time-sheet',
  'time-sheet-line-items.time-sheet-line-item-classification',
];

export interface TimeSheetOptions extends Subject {
  timeSheet?: Maybe<TimeSheet>;
  /** The times of the first line item of an empty sheet. */
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  timeZoneId?: Maybe<Zone>;
}

/** The form of one time sheet: its lines, its notes, and how its hours are shared over the cost codes. */
export class TimeSheetForm extends Owner {
  /** Empty until the first save has created it. */
  @tracked accessor timeSheet: Maybe<TimeSheet>;
  @tracked accessor notes: Maybe<string>;
  /** Includes the lines that the next save deletes. */
  @tracked accessor lineItems: readonly LineItemForm[] = [];

  /** Whether the allocation comes from the lines of this sheet. Only then may the form delete it. */
  private ownsAllocation: boolean;
  private savedNotes: Maybe<string>;
  /** The person or machine that held the position when the form opened. The hours are theirs. */
  private readonly holderId: Maybe<string>;
  private readonly proposedLines: string;
  private savedFingerprint: string;

  constructor(
    app: App,
    private readonly options: TimeSheetOptions,
  ) {
    super(app);
    this.timeSheet = options.timeSheet;
    this.holderId = this.subject?.isA('crew-requirement') ? this.subject.resourceId : undefined;
    this.notes = this.savedNotes = options.timeSheet?.notes;
    this.lineItems = this.firstLineItems();
    this.ownsAllocation = this.lineItems.some(({ costCodeId }) => costCodeId);
    this.proposedLines = this.shownLines;
    this.savedFingerprint = this.fingerprint;
  }

  readonly validations: Validations = validations(this, () => ({
    keptLineItems: validates.hasMany(),
    lineItems: validates.inline(
      () =>
        uniq(this.keptLineItems.map(({ costCodeId }) => Boolean(costCodeId))).length < 2 ||
        'All line items must have cost codes assigned if any one line item has a cost code',
    ),
  }));

  get isNew(): boolean {
    return !this.timeSheet;
  }

  get isEditable(): boolean {
    return this.timeSheet?.isEditable ?? true;
  }

  get hasChanges(): boolean {
    return (
      (this.notes ?? '') !== (this.savedNotes ?? '') ||
      this.lineItems.some((item) => item.markedForDeletion || item.hasDirtyAttributes)
    );
  }

  /** Whether the user has changed anything since the latest save began. Before the first save: since the form opened. */
  get isEditedSinceSave(): boolean {
    return this.fingerprint !== this.savedFingerprint;
  }

  get timeZoneId(): Zone {
    return this.options.timeZoneId || zoneOf(this.timeSheet ?? this.use(NavHierarchy));
  }

  get startAt(): Date {
    return this.options.startAt ?? this.timeSheet?.startAt ?? startOfMinute(this.use(Clock).now());
  }

  get subject() {
    return subjectOf(this.app, this.options);
  }

  get keptLineItems(): LineItemForm[] {
    return this.lineItems.filter((item) => !item.markedForDeletion);
  }

  /** Whether all hours on the sheet are over. */
  get isWorked(): boolean {
    const now = this.use(Clock).now();

    return this.keptLineItems.every(({ endAt }) => hasEnded(endAt, now));
  }

  get holdsPlannedHours(): boolean {
    return this.keptLineItems.some((item) => item.holdsPlannedHours);
  }

  /** Whether new lines lack the laborer's machine, because it could not be loaded and no line names one. */
  get lacksMachine(): boolean {
    const { subject } = this;
    if (!subject?.isA('labor-requirement') || subject.hasReceived('equipmentRequirements')) return false;

    return this.keptLineItems.every(({ equipmentRequirementId }) => !equipmentRequirementId);
  }

  get minutes(): number {
    return sumBy(this.keptLineItems, 'minutes');
  }

  get costCodeAllocationDetails(): CostCodeShare[] {
    return costCodeShares(this.timeSheet ? storedLineItems(this.timeSheet) : []);
  }

  /** `position` counts the kept line items only. */
  addLineItem(hours: number, position = this.keptLineItems.length): LineItemForm {
    const kept = this.keptLineItems;
    const startAt = kept[position - 1]?.endAt ?? addHours(this.startAt, -1);
    const item = this.newLineItem({ startAt, endAt: addHours(startAt, hours) });

    this.replaceLineItems([...kept.slice(0, position), item, ...kept.slice(position)]);

    return item;
  }

  /** Moves new lines from the laborer's former machines to the one that they run now. */
  followMachine(formerIds: readonly string[]): void {
    const { subject } = this;
    if (!subject?.isA('labor-requirement')) return;

    const ids = subject.peek('equipmentRequirements').map(({ id }) => id);
    const isFormer = (id: Maybe<string>) =>
      id ? formerIds.includes(id) && !ids.includes(id) : formerIds.length === 0;

    for (const item of this.lineItems)
      if (item.isNew && isFormer(item.equipmentRequirementId)) item.equipmentRequirementId = ids[0];
  }

  removeLineItem(item: LineItemForm): void {
    this.replaceLineItems(this.keptLineItems.filter((each) => each !== item));
  }

  /**
   * Replaces the line items. A saved line that is not in the new list stays in the form, marked, so that the next save deletes it.
   * During a save, new lines stay too, because the save may be creating them.
   */
  replaceLineItems(items: readonly LineItemForm[]): void {
    const replaced = this.lineItems.filter((item) => !items.includes(item));

    for (const item of replaced) item.markedForDeletion = true;
    this.lineItems = [...items, ...replaced.filter((item) => !item.isNew || this.saveTask.isRunning)];
  }

  /** Returns copies of this sheet's lines for another sheet, moved to that sheet's start. Pass them to its `replaceLineItems`. */
  cloneLineItems(target: TimeSheetForm): LineItemForm[] {
    const seconds = Math.trunc(minutesBetween(this.startAt, target.startAt) * 60);
    const moved = (time: Maybe<Date>) => time && new Date(time.getTime() + seconds * 1000);

    return this.keptLineItems.map(({ values }) =>
      target.newLineItem({
        ...values,
        startAt: moved(values.startAt),
        endAt: moved(values.endAt),
        equipmentRequirementId: target.placeOf(values.equipmentRequirementId),
        explicitJobProductionPlanId: undefined,
      }),
    );
  }

  splitAround(jobSiteTimes: readonly RecordOf<'job-site-time'>[], costCodeId: Maybe<string>): void {
    const entries = splitAroundJobSiteTimes(this.keptLineItems, jobSiteTimes, costCodeId);

    this.replaceLineItems(entries.map(({ kept, values }) => kept ?? this.newLineItem(values)));
  }

  /**
   * Check `validations` first, as `useForm` does. After a refused line item or allocation the other steps still run,
   * and it then fails with every refusal. A second try sends only what is missing. It goes on if the caller is cancelled.
   * A sheet that was handed in only takes the files. With `hasOperatorHours`, the user has just added hours to a machine's sheet, so
   * that they replace its proposed hours at once.
   */
  save(uploads?: Uploads, hasOperatorHours?: boolean): Run<TimeSheet> {
    return this.saveTask.performUnlinked(uploads, hasOperatorHours);
  }

  /** Call this before an approval. It fails if a colleague has changed the hours, and the form then shows the new ones. */
  *expectAsShown(): Flow {
    const { timeSheet } = this;
    if (!timeSheet) return;

    const shown = paidHoursOf(this.keptLineItems);
    yield* this.showStored(timeSheet);
    if (paidHoursOf(this.lineItems) === shown) return;

    // On a phone, the dialog that shows this covers the lines.
    throw refusal(
      `Somebody has changed these hours meanwhile, to ${formatHoursMinutes(this.minutes)} in all. Look at them again before you approve them.`,
    );
  }

  /**
   * Fails if a colleague has submitted or approved the sheet while this form was open. Otherwise the save would change hours that are
   * already approved. The form then shows those.
   */
  *expectEditable(): Flow {
    const { timeSheet } = this;
    if (!timeSheet) return;

    try {
      yield* expectOpen('time sheet', [timeSheet], ({ isEditable }) => isEditable);
    } catch (failure) {
      if (!timeSheet.isEditable) yield* this.showStored(timeSheet);
      throw failure;
    }
  }

  private readonly saveTask = task(
    this,
    { policy: 'enqueue' },
    function* (uploads?: Uploads, hasOperatorHours?: boolean): Flow<TimeSheet> {
      if (this.timeSheet && !this.isEditable && !this.hasChanges) {
        if (uploads) yield* attachUploads(uploads, this.timeSheet);
        return this.timeSheet;
      }

      if (!this.timeSheet) {
        yield* this.expectSameHolder();
        yield* this.joinStartedSheet(hasOperatorHours);
      }
      yield* this.expectEditable();
      this.savedFingerprint = this.fingerprint;
      const timeSheet = yield* this.saveSheet();

      if (uploads) yield* attachUploads(uploads, timeSheet);

      for (const item of this.lineItems) item.serverErrors = [];
      const removed = this.lineItems.filter((item) => item.markedForDeletion);
      for (const item of removed) yield* item.saveTo(timeSheet.id);
      this.lineItems = this.lineItems.filter(
        (item) => !removed.includes(item) || item.serverErrors.length > 0,
      );
      yield* saveLineItems(timeSheet, this.keptLineItems);
      // The sheet's own hours follow from its lines. The response to a saved line has them, but that to a deleted line does not.
      if (removed.length > 0) yield* followUp(this, () => timeSheet.reload());

      const errors = this.lineItems.flatMap((item) => item.serverErrors);

      try {
        yield* this.saveAllocation(timeSheet);
      } catch (failure) {
        errors.push(...errorObjectsOf(failure));
      }

      if (errors.length > 0) throw new ServerError(errors);

      return timeSheet;
    },
  );

  private get fingerprint(): string {
    return JSON.stringify([this.notes, this.shownLines]);
  }

  private get shownLines(): string {
    return JSON.stringify(this.keptLineItems.map(({ key, values }) => [key, values]));
  }

  /**
   * The sheet may have been started while this form was open, by a colleague or by a machine's operator. If it has hours or a no-show,
   * the user looks at them before anything is saved. The hours of this form are shown beside them, unless they are only proposed.
   */
  private *joinStartedSheet(hasOperatorHours = false): Flow {
    const started = yield* findStartedSheet(this.app, this.options);
    this.timeSheet = started;
    if (!started?.isEditable) return;

    const stored = this.formsOf(storedLineItems(started));
    const isProposal = this.shownLines === this.proposedLines;
    this.savedNotes = started.notes;
    this.notes ||= started.notes;
    if (stored.length === 0 && started.peek('timeSheetNoShows').length === 0) return;

    this.lineItems = isProposal ? stored : [...stored, ...this.lineItems];
    if (isProposal && hasOperatorHours) return;

    this.savedFingerprint = this.fingerprint;
    throw refusal('This time sheet has been entered meanwhile. Check the hours, then save again.');
  }

  /**
   * Fails if a colleague has given the position to somebody else while this form was open. Otherwise, they would get these hours. Once
   * there is a time sheet, the position keeps its holder (see `whyHolderStays`).
   */
  private *expectSameHolder(): Flow {
    const { subject, holderId } = this;
    if (!holderId || !subject?.isA('crew-requirement')) return;

    yield* subject.reload({ include: 'resource' });
    if (subject.resourceId === holderId) return;

    const holder = subject.resource?.nickname ?? 'Nobody';
    throw refusal(
      `${holder} has this position now, so nothing was saved. Add another position for these hours.`,
    );
  }

  private *showStored(timeSheet: TimeSheet): Flow {
    yield* timeSheet.reload({ include: 'time-sheet-line-items.cost-code' });
    this.notes = this.savedNotes = timeSheet.notes;
    this.lineItems = this.formsOf(storedLineItems(timeSheet));
    this.savedFingerprint = this.fingerprint;
  }

  private *saveSheet(): Flow<TimeSheet> {
    const { subjectId, subjectModelName } = this.options;
    const { notes } = this;
    const timeSheet = this.timeSheet ?? this.use(Store).create('time-sheet', { subjectId, subjectModelName });

    if (timeSheet.isNew || notes !== this.savedNotes)
      yield* saveValues(timeSheet, { notes }, { include: SAVE_INCLUDES });
    this.savedNotes = notes;
    this.timeSheet = timeSheet;

    return timeSheet;
  }

  private *saveAllocation(timeSheet: TimeSheet): Flow {
    if (this.costCodeAllocationDetails.length === 0 && !this.ownsAllocation) return;
    this.ownsAllocation = yield* saveCostCodeShares(timeSheet);
  }

  private firstLineItems(): LineItemForm[] {
    const { timeSheet, subject, startAt } = this;
    const stored = timeSheet ? storedLineItems(timeSheet) : [];

    if (stored.length > 0) return this.formsOf(stored);
    if (!this.isEditable || timeSheet?.peek('timeSheetNoShows').length) return [];
    if (timeSheet || !subject?.isA('trucker-shift-set')) {
      const { endAt } = this.options;

      // Nobody works through the nights of a job of several days, so people enter when they left.
      return [this.newLineItem({ startAt, endAt: isWithinDayAfter(startAt, endAt) ? endAt : undefined })];
    }

    return hoursOfShifts(subject).map(({ values, ...evidence }) => this.newLineItem(values, evidence));
  }

  private formsOf(stored: readonly RecordOf<'time-sheet-line-item'>[]): LineItemForm[] {
    const { subject, timeZoneId } = this;

    return stored.map(
      (item) =>
        new TimeSheetLineItemForm(this.app, {
          values: item,
          timeSheetLineItem: item,
          timeZoneId,
          isPlanned: this.isEditable && !!subject?.isA('trucker-shift-set') && hasOnlyPlanned(subject, item),
        }),
    );
  }

  private newLineItem(
    values: LineItemValues,
    evidence?: Pick<LineItemForm['props'], 'downMinutes' | 'isPlanned'>,
  ): LineItemForm {
    return new TimeSheetLineItemForm(this.app, {
      values: {
        ...values,
        equipmentRequirementId: values.equipmentRequirementId ?? this.machineAt(values.startAt),
      },
      timeZoneId: this.timeZoneId,
      ...evidence,
    });
  }

  /** Returns the place that a machine of another plan has on this one, if the sheet's laborer runs it here, too. */
  private placeOf(otherPlaceId: Maybe<string>): string | undefined {
    const { subject } = this;
    const machineId = this.use(Store).peek('equipment-requirement', otherPlaceId)?.resourceId;
    if (!machineId || !subject?.isA('labor-requirement')) return undefined;

    return subject.peek('equipmentRequirements').find(({ resourceId }) => resourceId === machineId)?.id;
  }

  /** Returns the machine of the line before this time, because a laborer usually stays on one machine. */
  private machineAt(time: Maybe<Date>): string | undefined {
    const { subject, keptLineItems: items } = this;

    if (!subject?.isA('labor-requirement')) return undefined;

    const before = items.findLast(({ startAt }) => startAt && time && startAt < time) ?? items[0];

    return before?.equipmentRequirementId ?? subject.peek('equipmentRequirements')[0]?.id;
  }
}

/** Fails unless every file has joined the sheet. */
function* attachUploads(uploads: Uploads, timeSheet: TimeSheet): Flow {
  if (uploads.list.length === 0) return;
  if (!(yield* uploads.attachTo(timeSheet)))
    throw refusal('A file could not be attached. Try it again, or remove it.');
  timeSheet.use(FlashMessages).success('Attachment successfully saved');
}

/** Returns the paid hours as a text that can be compared. The server may have added to new lines, such as the person's craft class. */
function paidHoursOf(items: readonly LineItemValues[]): string {
  return JSON.stringify(
    sortBy(items, 'startAt').map(({ startAt, endAt, breakMinutes }) => [startAt, endAt, breakMinutes ?? 0]),
  );
}
