import { type ErrorObject, errorObjectsOf, refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import type { Validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import type { BaseModel } from '@data/records/base-model';
import { isPresent, type Maybe } from '@lib/values/presence';

/** A row of a form that saves several records together. */
export interface BatchRow {
  readonly key: string;
  /** The saved record. Undefined for a new row. */
  readonly record: BaseModel | undefined;
  readonly isDirty: boolean;
  /** The record's number. The user can type several into a new row, separated by commas. */
  readonly identifier: Maybe<string>;
  readonly validations: Validations;
  serverErrors: readonly ErrorObject[];
  save(): Flow;
}

export function piecesOf(text: Maybe<string>): string[] {
  return (text ?? '').split(',');
}

/** The rows of a form that adds or edits several records at once. A saved row leaves the form. */
export abstract class Batch<Props extends object, Row extends BatchRow> extends ViewState<Props> {
  @tracked accessor rows: readonly Row[] = this.firstRows();

  protected abstract firstRows(): Row[];
  abstract add(): void;
  abstract split(row: Row): void;
  abstract save(): Flow;

  /** Returns true if an earlier row has the same number. The server cannot find that, because neither is saved yet. */
  isRepeated(row: Row): boolean {
    const number = row.identifier?.trim();

    return (
      isPresent(number) &&
      this.rows.slice(0, this.rows.indexOf(row)).some(({ identifier }) => identifier?.trim() === number)
    );
  }

  canSplit(row: Row): boolean {
    return !row.record && piecesOf(row.identifier).length > 1;
  }

  /** Gives each number a row of its own. A stray comma adds no empty row. */
  splitAll(): void {
    for (const row of this.rows.filter((each) => this.canSplit(each))) {
      const earlier = this.rows;
      const hasNumbers = piecesOf(row.identifier).some(isPresent);

      this.split(row);
      if (hasNumbers)
        this.rows = this.rows.filter((each) => earlier.includes(each) || isPresent(each.identifier));
    }
  }

  remove(row: Row): void {
    this.rows = this.rows.filter((each) => each !== row);
  }

  protected append(...rows: Row[]): void {
    this.rows = [...this.rows, ...rows];
  }

  /** Saves every changed row. Invalid and refused rows stay in the form, and then the whole save fails. */
  protected *saveEach(): Flow {
    const failed: Row[] = [];

    for (const row of this.rows.filter(({ isDirty }) => isDirty)) {
      row.serverErrors = [];
      try {
        if (yield* row.validations.validate()) yield* row.save();
        else failed.push(row);
      } catch (failure) {
        row.serverErrors = errorObjectsOf(failure);
        failed.push(row);
      }
    }

    this.rows = failed;
    if (failed.length > 0)
      throw refusal(`${failed.length === 1 ? '1 row was' : `${failed.length} rows were`} not saved.`);
  }
}
