import { errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import { isEmptyObject } from '@lib/values/objects';
import { isBlank } from '@lib/values/presence';
import { draftOf } from '@ui/forms/draft';
import type { KeyResult, Objective } from '../tree/objective-tree';

const FIELDS = [
  'title',
  'titleSummaryExplicit',
  'startOn',
  'endOn',
  'ownerId',
  'customerSuccessResponsiblePersonId',
] as const;

interface Props {
  keyResult?: KeyResult;
  /** If true, saving creates a new key result, and `keyResult` stays as it is. */
  isCopy?: boolean;
}

/** A key result in the form of an objective. */
export class KeyResultDraft extends draftOf('key-result', FIELDS, {
  from: ({ keyResult }: Props) => keyResult,
}) {
  /** The saved record. Kept after a refusal, so that the next try does not create a second one. */
  saved = this.props.isCopy ? undefined : this.props.keyResult;

  /** Why the server refused the key result. */
  @tracked accessor refusal: string | undefined;

  readonly validations: Validations = validations(this, () =>
    this.isUntouched ? {} : { title: validates.presence() },
  );

  /** True for a new row that is still empty. It is not saved. */
  get isUntouched(): boolean {
    return !this.saved && Object.values(this.values).every(isBlank);
  }

  moveDates(days: number): void {
    if (this.startOn) this.startOn = addDays(this.startOn, days);
    if (this.endOn) this.endOn = addDays(this.endOn, days);
  }

  *saveFor(objective: Objective): Flow {
    const keyResult = this.saved ?? this.use(Store).create('key-result', { objective });
    const changes = this.changesTo(keyResult);
    if (!keyResult.isNew && isEmptyObject(changes)) return;

    try {
      this.refusal = undefined;
      this.saved = yield* saveValidValues(keyResult, changes);
    } catch (failure) {
      this.refusal = errorObjectsOf(failure)[0]?.detail;
      throw failure;
    }
  }
}
