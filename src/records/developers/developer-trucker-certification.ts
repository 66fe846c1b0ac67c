import { belongsTo, day, hasMany, meta, number } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

/**
 * A developer's certification of a trucker. Money that is spent on the trucker counts towards the developer's goals, times a
 * multiplier.
 */
export class DeveloperTruckerCertification extends record('developer-trucker-certification', {
  startOn: day,
  endOn: day,
  defaultMultiplier: number({ default: 1 }),
  developer: belongsTo('developer'),
  trucker: belongsTo('trucker'),
  classification: belongsTo('developer-trucker-certification-classification', { inverse: 'certifications' }),
  multipliers: hasMany('developer-trucker-certification-multiplier', {
    inverse: 'developerTruckerCertification',
  }),
  meta: meta<{ current_user_can_create_multipliers: boolean }>(),
}) {
  get currentUserCanCreateMultipliers(): boolean | undefined {
    return this.meta.current_user_can_create_multipliers;
  }

  /** A missing first or last day means no limit. */
  covers(date: Day): boolean {
    return (!this.startOn || this.startOn <= date) && (!this.endOn || date <= this.endOn);
  }

  multiplierFor(trailerId: Maybe<string>): number {
    const own = trailerId
      ? this.multipliers.find((multiplier) => multiplier.trailerId === trailerId)
      : undefined;
    return own?.multiplier ?? this.defaultMultiplier ?? 1;
  }

  creditFor(timeCard: { costAmount: Maybe<number>; trailerId: Maybe<string> }): number {
    return (timeCard.costAmount ?? 0) * this.multiplierFor(timeCard.trailerId);
  }
}
