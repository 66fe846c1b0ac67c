import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { isBefore } from '@lib/dates/compare-dates';
import { followUp } from '@ui/forms/follow-up';
import { type AfterSave, waitFor } from '../chart-props';
import { MovedTimes } from './moved-times';

type End = 'startAt' | 'endAt';

export class PseudoTimeCard extends MovedTimes<RecordOf<'time-card'>, End> {
  constructor(
    card: RecordOf<'time-card'>,
    private readonly afterSave: AfterSave,
  ) {
    super(card);
  }

  get isMovable(): boolean {
    return this.record.status === 'editing';
  }

  /** Whether the card ends after it starts. A card that is still running has no end, and is valid. */
  get isValid(): boolean {
    return !this.timeOf('endAt') || isBefore(this.timeOf('startAt'), this.timeOf('endAt'));
  }

  protected savedTimeOf(end: End) {
    return end === 'startAt' ? this.record.startAt : this.record.endAtDate;
  }

  protected *save(times: Partial<Record<End, Date>>): Flow {
    if (!this.isValid || !this.isMovable || !(yield* trySave(this.record, times))) return;

    if (this.record.isProcessed) yield* followUp(this.record, () => this.record.reload());
    yield* waitFor(this.afterSave);
  }
}
