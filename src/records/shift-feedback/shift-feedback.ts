import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { inZone } from '@lib/dates/instant';

export class ShiftFeedback extends record('shift-feedback', {
  rating: number,
  note: string,
  createdAt: dateTime({ readOnly: true }),
  createdByBot: boolean({ readOnly: true }),
  createdBy: belongsTo('user'),
  reason: belongsTo('shift-feedback-reason'),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'shiftFeedbacks' }),
  trucker: belongsTo('trucker', { readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      tenderJobScheduleShift: validates.presence(),
      rating: validates.inclusion({ in: [1, 2, 3, 4, 5] }),
    }));
  }

  /** The day of the shift, with the day first: "05-03-2024". */
  get shiftStartAtDay(): string | undefined {
    const { startAt, timeZoneId } = this.tenderJobScheduleShift ?? {};
    return startAt && timeZoneId ? inZone(startAt, timeZoneId).toFormat('dd-MM-yyyy') : undefined;
  }

  /** Only the best rating is positive. */
  get feedbackType(): 'positive' | 'negative' | undefined {
    if (!this.rating) return undefined;

    return this.rating === 5 ? 'positive' : 'negative';
  }

  get generationMethod() {
    return this.createdByBot ? 'automatic' : 'manual';
  }

  get isReadyToBeSaved(): boolean {
    return !!this.reasonId && !!this.rating;
  }

  get isLove(): boolean {
    return this.reason?.isLove ?? false;
  }

  get correctiveAction(): string | null {
    return this.reason?.correctiveAction ?? null;
  }

  /** The branch that has offered the shift to the trucker. */
  get branch(): RecordOf<'broker'> | null {
    const buyer = this.tenderJobScheduleShift?.tender?.buyer;

    return buyer?.isA('broker') ? buyer : null;
  }

  get broker() {
    return this.branch;
  }

  get shiftId() {
    return this.tenderJobScheduleShiftId;
  }

  get driver(): RecordOf<'user'> | null {
    return this.tenderJobScheduleShift?.sellerOperationsContact ?? null;
  }

  get driverId(): string | null {
    return this.tenderJobScheduleShift?.sellerOperationsContactId ?? null;
  }

  get trailer(): RecordOf<'trailer'> | null {
    return this.tenderJobScheduleShift?.trailer ?? null;
  }

  get jobSite(): RecordOf<'job-site'> | null {
    return this.tenderJobScheduleShift?.jobSite ?? null;
  }
}
