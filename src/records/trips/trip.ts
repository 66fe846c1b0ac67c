import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION } from '../tickets/material-transaction';

const SITE_TYPES = ['job-site', 'material-site', 'parking-site'] as const;

type SiteType = (typeof SITE_TYPES)[number];

/** A truck's haul from one site to another during a working shift, with the tickets of its loads. */
export class Trip extends record(
  'trip',
  {
    originAt: dateTime,
    originNotes: string,
    destinationAt: dateTime,
    destinationNotes: string,
    mileage: number,
    minutes: number,
    isUnloaded: boolean,
    skipMaterialTransactionShiftSkewValidation: boolean({
      default: DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION,
      sent: 'whileOn',
    }),
    /** The kinds of site that the user has chosen, before choosing the sites. */
    chosenOriginType: string<SiteType>({ clientOnly: true }),
    chosenDestinationType: string<SiteType>({ clientOnly: true }),

    origin: belongsTo(SITE_TYPES),
    destination: belongsTo(SITE_TYPES),
    source: belongsTo('material-transaction-source', { polymorphic: true }),
    unloadedSubject: belongsTo('unloaded-subject', { polymorphic: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'trips' }),
    driverDay: belongsTo('trucker-shift-set', { inverse: 'trips' }),
    materialTransactions: hasMany('material-transaction', { inverse: 'trip' }),
  },
  {
    knownBy: { tenderJobScheduleShift: 'tender-job-schedule-shift' },
  },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ origin: validates.belongsTo(), destination: validates.belongsTo() }));
  }

  get originType(): SiteType | null {
    return this.#typeOf('origin') ?? this.chosenOriginType ?? null;
  }

  set originType(type: SiteType | null) {
    this.#clearEndsUnless('origin', type);
    this.chosenOriginType = type;
  }

  get destinationType(): SiteType | null {
    return this.#typeOf('destination') ?? this.chosenDestinationType ?? null;
  }

  set destinationType(type: SiteType | null) {
    this.#clearEndsUnless('destination', type);
    this.chosenDestinationType = type;
  }

  get materialSite(): RecordOf<'material-site'> | undefined {
    return this.#loadedEnd('material-site');
  }

  get jobSite(): RecordOf<'job-site'> | undefined {
    return this.#loadedEnd('job-site');
  }

  #typeOf(end: 'origin' | 'destination'): SiteType | undefined {
    return this[`${end}Id`] ? SITE_TYPES.find((type) => type === this[`${end}ModelName`]) : undefined;
  }

  /** Clears both sites if one of them gets another kind, because the user can then choose from other sites. */
  #clearEndsUnless(end: 'origin' | 'destination', type: SiteType | null): void {
    if (type === this.#typeOf(end)) return;

    this.origin = null;
    this.destination = null;
  }

  #loadedEnd<Type extends SiteType>(type: Type): RecordOf<Type> | undefined {
    const end = (['origin', 'destination'] as const).find((name) => this.#typeOf(name) === type);
    return (end && (this.getValue(end) as RecordOf<Type> | null)) ?? undefined;
  }
}
