import { belongsTo, boolean, day, json, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Membership } from './membership';
import { organizationLink } from './organization-link';

export const DRIVES_SHIFT_TYPES = ['any', 'day', 'night'] as const;

export class TruckerMembership extends record(
  'trucker-membership',
  {
    canSeeRatesAsDriver: boolean({ default: false }),
    /** Null until somebody has decided. */
    canSeeRatesAsManager: json<boolean>({ default: null }),
    trailerCoassignmentsResetOn: day,
    drivesShiftType: string<(typeof DRIVES_SHIFT_TYPES)[number]>(),
    user: belongsTo('user', { inverse: 'truckerMemberships' }),
  },
  { extends: Membership },
) {
  get trucker(): RecordOf<'trucker'> | null {
    return this.organization?.isA('trucker') ? this.organization : null;
  }

  set trucker(trucker: RecordOf<'trucker'> | null) {
    this.organization = trucker;
  }

  get organizationLink() {
    return organizationLink('trucker', this);
  }
}
