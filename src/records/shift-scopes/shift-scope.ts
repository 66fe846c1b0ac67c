import type { WritableValues } from '@core/reactive/assign';
import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, number, string, transformed, set } from '@core/store/fields';
import { eachItem } from '@core/store/merges';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import { inZone } from '@lib/dates/instant';
import { buildNewTime } from '@lib/dates/time-of-day';
import { PLATFORM_ZONE, type Zone } from '@lib/dates/zone';
import type { Numeric } from '@lib/numbers/parse-number';
import { metersToMiles, milesToMeters } from '@lib/units/distance';
import { isPresent, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { briefAddress } from '../addresses/brief-address';
import { isCompleteCriterion, milesText, scopeAddressFields, type ScopeCoordinates } from './scope-address';

/** All criteria, in the order in which they are shown. */
const SHIFT_SCOPE_CRITERIA = [
  'minuteMin',
  'minuteMax',
  'tenderOfferLeadTimeMinutesMin',
  'tenderOfferLeadTimeMinutesMax',
  'loadedMilesMin',
  'loadedMilesMax',
  'loadedMinutesMin',
  'loadedMinutesMax',
  'isFirstInDriverDay',
  'isLastInDriverDay',
  'isDefaultContractor',
  'jobNumber',
  'notJobNumber',
  'phaseName',
  'startAtMin',
  'startAtMax',
  'startSiteAddress',
  'startSiteAddressProximityMiles',
  'startSiteAddressNonProximityMiles',
  'jobSiteAddress',
  'jobSiteAddressProximityMiles',
  'trailerClassifications',
] as const;

export type ShiftScopeCriterion = (typeof SHIFT_SCOPE_CRITERIA)[number];

/** The fields for the buyers and sellers. All other fields are criteria for their shifts. */
const PARTY_FIELDS = new Set(['organization', 'organizationType', 'tenderType', 'buyerIds', 'sellerIds']);

const INCOMPLETE_SITE = 'Give both an address and a distance';

/** The shifts to which a rate or a time-card constraint applies. */
export class ShiftScope extends record('shift-scope', {
  organization: belongsTo(['customer', 'broker']),
  organizationType: string<'Customer' | 'Broker'>(),
  tenderType: string<'CustomerTender' | 'BrokerTender'>(),
  buyerIds: integerIds,
  sellerIds: integerIds,
  stateCodes: set<string>(),
  countryCodes: set<string>(),

  timeZoneId: string<Zone>(),
  /** The earliest and latest time of day at which a shift may start, in minutes since midnight. */
  minuteMin: number,
  minuteMax: number,
  daysOfWeek: transformed<readonly number[]>(
    { deserialize: (wire) => (Array.isArray(wire) ? wire.map(Number) : []), serialize: (days) => days },
    { default: () => [], merge: eachItem },
  ),
  startAtMin: dateTime,
  startAtMax: dateTime,
  tenderOfferLeadTimeMinutesMin: number,
  tenderOfferLeadTimeMinutesMax: number,
  loadedMilesMin: number,
  loadedMilesMax: number,
  loadedMinutesMin: number,
  loadedMinutesMax: number,
  isFirstInDriverDay: boolean,
  isLastInDriverDay: boolean,
  isDefaultContractor: boolean,
  jobNumber: string,
  notJobNumber: string,
  phaseName: string,

  ...scopeAddressFields('startSite'),
  startSiteAddressNonProximityMeters: number,
  ...scopeAddressFields('jobSite'),
  /** The server expects these two flags as text. */
  skipStartSiteAddressGeocoding: string<'true' | 'false'>({ sentWith: 'startSite' }),
  skipJobSiteAddressGeocoding: string<'true' | 'false'>({ sentWith: 'jobSite' }),

  trailerClassificationIds: integerIds,
  materialTypeIds: integerIds,
  materialSiteIds: integerIds,
  customerIds: integerIds,
  costCodeIds: integerIds,
  driverIds: integerIds,
  tenderJobScheduleShiftIds: integerIds,
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      startSiteAddressProximityMiles: validates.inline(() => this.isStartSiteValid || INCOMPLETE_SITE),
      jobSiteAddressProximityMiles: validates.inline(() => this.isJobSiteValid || INCOMPLETE_SITE),
      startAtMax: validates.inline(() => {
        const { startAtMin, startAtMax } = this;
        return !startAtMin || !startAtMax || startAtMin <= startAtMax || 'Must be after the earliest start';
      }),
    }));
  }

  override beforeSave({ attributes }: OutgoingResource): void {
    if (this.isNew && this.driverIds.length === 0) delete attributes['driver-ids'];
  }

  /** The values to copy into another scope. The other scope keeps its own buyers and sellers. */
  get criteria(): WritableValues<ShiftScope> {
    const names = [...this.recordSchema.fields.keys()].filter((name) => !PARTY_FIELDS.has(name));
    const entries = names.map((name) => [name, this.getValue(name)]);

    return Object.fromEntries(entries.filter(([, value]) => value !== undefined));
  }

  /** The values that remove all criteria. */
  get clearedCriteria(): WritableValues<ShiftScope> {
    return Object.fromEntries(
      Object.entries(this.criteria).map(([name, value]) => [name, Array.isArray(value) ? [] : null]),
    );
  }

  @lazy get trailerClassifications(): ComputedTask<RecordOf<'trailer-classification'>[]> {
    return this.#recordsOf('trailer-classification', () => this.trailerClassificationIds);
  }

  @lazy get materialSites(): ComputedTask<RecordOf<'material-site'>[]> {
    return this.#recordsOf('material-site', () => this.materialSiteIds);
  }

  @lazy get customers(): ComputedTask<RecordOf<'customer'>[]> {
    return this.#recordsOf('customer', () => this.customerIds);
  }

  /** The criteria that are set. A value of 0 means that there is no limit. */
  get shiftScopeAttributes(): ShiftScopeCriterion[] {
    return SHIFT_SCOPE_CRITERIA.filter((criterion) => {
      const value = criterion === 'trailerClassifications' ? this.trailerClassificationIds : this[criterion];
      return isPresent(value) && value !== 0;
    });
  }

  get minuteMinTime(): Date | null {
    return this.#todayAt(this.minuteMin);
  }

  set minuteMinTime(time: Date | null) {
    this.minuteMin = this.#minuteOf(time);
  }

  get minuteMaxTime(): Date | null {
    return this.#todayAt(this.minuteMax);
  }

  set minuteMaxTime(time: Date | null) {
    this.minuteMax = this.#minuteOf(time);
  }

  get isStartSiteValid() {
    return isCompleteCriterion(this.startSiteAddress, this.startSiteAddressProximityMeters);
  }

  get startSiteAddressProximityMiles(): string | null {
    return milesText(this.startSiteAddressProximityMeters);
  }

  set startSiteAddressProximityMiles(miles: Maybe<Numeric>) {
    this.startSiteAddressProximityMeters = milesToMeters(miles);
  }

  get startSiteAddressNonProximityMiles(): number | null {
    const miles = metersToMiles(this.startSiteAddressNonProximityMeters);
    return miles && Math.round(miles);
  }

  set startSiteAddressNonProximityMiles(miles: Maybe<Numeric>) {
    this.startSiteAddressNonProximityMeters = milesToMeters(miles);
  }

  get startSiteAddressBrief(): Maybe<string> {
    return briefAddress(this.startSiteAddress, this.startSiteAddressCity, this.startSiteAddressStateCode);
  }

  get startSiteAddressCoordinates(): ScopeCoordinates {
    return { latitude: this.startSiteAddressLatitude, longitude: this.startSiteAddressLongitude };
  }

  set startSiteAddressCoordinates(point: Maybe<ScopeCoordinates>) {
    this.startSiteAddressLatitude = point?.latitude ?? null;
    this.startSiteAddressLongitude = point?.longitude ?? null;
  }

  get isJobSiteValid() {
    return isCompleteCriterion(this.jobSiteAddress, this.jobSiteAddressProximityMeters);
  }

  get jobSiteAddressProximityMiles(): string | null {
    return milesText(this.jobSiteAddressProximityMeters);
  }

  set jobSiteAddressProximityMiles(miles: Maybe<Numeric>) {
    this.jobSiteAddressProximityMeters = milesToMeters(miles);
  }

  get jobSiteAddressBrief(): Maybe<string> {
    return briefAddress(this.jobSiteAddress, this.jobSiteAddressCity, this.jobSiteAddressStateCode);
  }

  get jobSiteAddressCoordinates(): ScopeCoordinates {
    return { latitude: this.jobSiteAddressLatitude, longitude: this.jobSiteAddressLongitude };
  }

  set jobSiteAddressCoordinates(point: Maybe<ScopeCoordinates>) {
    this.jobSiteAddressLatitude = point?.latitude ?? null;
    this.jobSiteAddressLongitude = point?.longitude ?? null;
  }

  /**
   * The time zone for the scope's days and times. For a new scope, it is that of the work: a Denver customer's evening rate begins
   * at 6 PM in Denver, and a trucker's by the branch's clock. Old scopes have times but no zone, so the default zone applies, as it
   * always has.
   */
  get zone(): Zone {
    const hasTimes = this.minuteMin != null || this.minuteMax != null || this.daysOfWeek.length > 0;

    return this.timeZoneId || (hasTimes ? PLATFORM_ZONE : this.use(NavHierarchy).planningTimeZoneId);
  }

  #todayAt(minutes: Maybe<number>): Date | null {
    if (minutes == null) return null;

    const time = { hour: Math.floor(minutes / 60), minute: minutes % 60, second: 0, millisecond: 0 };
    return buildNewTime(this.use(Clock).now(), this.zone, time);
  }

  #minuteOf(time: Date | null): number | null {
    if (!time) return null;

    const { hour, minute } = inZone(time, this.zone);
    return hour * 60 + minute;
  }

  #recordsOf<Type extends RecordName>(
    type: Type,
    ids: () => readonly string[],
  ): ComputedTask<RecordOf<Type>[]> {
    const loader = this.use(FindAndLoadMissing);

    return computedTask(this, ids, (wanted) => loader.all(type, wanted));
  }
}
