import { lazy } from '@core/reactive/lazy';
import { boolean, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export const SHIFT_FEEDBACK_KINDS = ['driver', 'equipment', 'admin'] as const;
export const LOVE_SLUG = 'driver-demonstrated-outstanding-professionalism';

export class ShiftFeedbackReason extends record('shift-feedback-reason', {
  kind: string<(typeof SHIFT_FEEDBACK_KINDS)[number]>(),
  name: string,
  slug: string,
  correctiveAction: string,
  /** Whether the server gives such feedback automatically. */
  hasBot: boolean,
  defaultRating: number,
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: validates.presence(),
      kind: [validates.presence(), validates.inclusion({ in: SHIFT_FEEDBACK_KINDS })],
    }));
  }

  get isNegative() {
    return this.defaultRating != null && this.defaultRating <= 4;
  }

  get isLove() {
    return this.slug === LOVE_SLUG;
  }
}
