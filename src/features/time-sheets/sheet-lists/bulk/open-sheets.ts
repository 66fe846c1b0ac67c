import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, failuresOf } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Tries } from '@data/persistence/tries';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { changeTimeSheetStatus } from '@features/time-sheets/sheet-form/change-time-sheet-status';
import type { LineItemsProps } from '@features/time-sheets/sheet-form/line-items-editor';
import type { TimeSheetForm } from '@features/time-sheets/sheet-form/time-sheet-form';
import { without } from '@lib/lists/membership';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';

/** A sheet in the bulk editor. */
export class OpenSheet {
  /** Why the last save of all sheets left this one open. */
  @tracked accessor errors: readonly ErrorObject[] = [];
  uploads: Uploads | undefined;
  readonly tries = new Tries();

  constructor(
    readonly subjectId: string,
    readonly title: string,
    readonly form: TimeSheetForm,
    readonly choices: LineItemsProps,
  ) {}

  get isEditedSinceSave(): boolean {
    return this.form.isEditedSinceSave || Boolean(this.uploads?.list.length);
  }
}

interface Props {
  /** Called after the sheets of these subjects were saved, deleted or given another status. */
  afterChange: (subjectIds: string[]) => void;
}

type MachineIds = readonly Maybe<string>[];

const INVALID: ErrorObject = {
  status: '422',
  detail: 'Some line items are not complete. Press Save on this sheet to see which.',
};

const EDITED: ErrorObject = {
  status: '409',
  detail: 'This sheet was changed while it was being saved. Save it again.',
};

const OPERATOR_FIRST: ErrorObject = {
  status: '409',
  detail: "This sheet waits, because its operator's has an error. Look there first.",
};

/** The sheets that are being edited together, one for each subject at most. */
export class OpenSheets extends ViewState<Props> {
  @tracked accessor list: readonly OpenSheet[] = [];

  add(sheets: readonly OpenSheet[]): void {
    this.list = uniqBy([...this.list, ...sheets], 'subjectId');
  }

  close(sheet: OpenSheet): void {
    this.list = without(this.list, sheet);
  }

  /**
   * Saves all sheets, and closes those that were saved. A sheet stays open if it fails, or if the user edits it during the save.
   * Hours that are still to come are saved but not approved. A refused approval shows its error, and the others go on. All of
   * this also happens if the user leaves the page.
   */
  readonly saveTimeSheetsTask = task(this, { policy: 'drop' }, (shouldApprove: boolean) =>
    toTheEnd(this, () => this.saveAll(shouldApprove)),
  );

  private *saveAll(shouldApprove: boolean): Flow {
    // People come first, because operators may add their hours to a machine's sheet.
    const people = this.list.filter(({ form }) => !form.subject?.isA('equipment-requirement'));
    const machines = this.list.filter((sheet) => !people.includes(sheet));
    const corrected = this.list.filter(({ form }) => form.hasChanges);
    const operators = people.map((sheet) => ({ sheet, machineIds: machinesOf(sheet) }));
    const saved = yield* this.saveEach(people);

    // If an operator's sheet is refused, the machine's waits for it. Its hours would be in the way of the next try, or approved already.
    const awaited = operators.flatMap(({ sheet, machineIds }) => (saved.includes(sheet) ? [] : machineIds));
    const waiting = machines.filter(({ subjectId }) => awaited.includes(subjectId));
    for (const sheet of waiting) sheet.errors = [OPERATOR_FIRST];
    saved.push(
      ...(yield* this.saveEach(
        machines.filter((sheet) => !waiting.includes(sheet)),
        operators.flatMap(({ machineIds }) => machineIds),
      )),
    );

    if (shouldApprove) yield* this.approveWorked(saved, corrected);
    this.list = this.list.filter((sheet) => !saved.includes(sheet));
    if (saved.length > 0) this.props.afterChange(saved.map(({ subjectId }) => subjectId));
    // Whoever has left the page no longer sees why these sheets were not saved.
    if (this.isDestroyed) for (const { title, errors } of this.list) this.flash(title, errors);
  }

  private *saveEach(sheets: readonly OpenSheet[], filledMachines: MachineIds = []): Flow<OpenSheet[]> {
    return compact(yield* all(sheets.map((sheet) => spawn(this, () => this.save(sheet, filledMachines)))));
  }

  private *save(sheet: OpenSheet, filledMachines: MachineIds): Flow<OpenSheet | undefined> {
    const { form, tries, uploads, subjectId } = sheet;
    const hasOperatorHours = filledMachines.includes(subjectId);
    sheet.errors =
      form.isEditable && !form.validations.isValid
        ? [INVALID]
        : errorObjectsOf(yield* failuresOf([tries.run(() => form.save(uploads, hasOperatorHours))]));

    if (sheet.errors.length > 0) return undefined;
    if (!sheet.isEditedSinceSave) return sheet;
    sheet.errors = [EDITED];
    this.props.afterChange([sheet.subjectId]);

    return undefined;
  }

  private *approveWorked(sheets: readonly OpenSheet[], corrected: readonly OpenSheet[]): Flow {
    const worked = sheets.filter(({ form }) => form.isWorked);
    const aheadCount = sheets.length - worked.length;

    yield* all(worked.map((sheet) => spawn(this, () => this.approve(sheet, corrected.includes(sheet)))));
    if (aheadCount > 0)
      this.use(FlashMessages).warning(
        `${countOf(aheadCount, 'time sheet')} saved but not approved: the work has not ended yet.`,
      );
  }

  /** The server refuses a rejected sheet until it is submitted again. This submits it only if it was corrected here. */
  private *approve({ form, title }: OpenSheet, isCorrected: boolean): Flow {
    const { timeSheet } = form;
    if (!timeSheet) return;

    const failures = yield* failuresOf([
      spawn(this, function* (): Flow {
        yield* form.expectAsShown();
        if (timeSheet.status === 'rejected' && isCorrected) yield* changeTimeSheetStatus(timeSheet, 'submit');
        yield* changeTimeSheetStatus(timeSheet, 'approve');
      }),
    ]);

    this.flash(title, errorObjectsOf(failures));
  }

  private flash(title: string, errors: readonly ErrorObject[]): void {
    for (const { detail } of errors) this.use(FlashMessages).error(joinPresent([title, detail], ': '));
  }
}

/** Returns the machines to whose sheets the next save of this person's sheet adds hours. */
function machinesOf({ form }: OpenSheet): MachineIds {
  return form.keptLineItems
    .filter((item) => item.autoCreatedEquipmentTimeSheet)
    .map((item) => item.equipmentRequirementId);
}
