import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { validDay, type Day } from '@lib/dates/day';
import { PLATFORM_ZONE, type Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import type { Point } from '@platform/maps/geometry';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { MembershipOptions } from '../user/membership-options';

/** On a page without an organization, the user's first membership of these kinds decides about logo, colour and time zone. */
const KINDS_IN_ORDER = ['broker', 'customer', 'trucker'] as const;

/** The fields of an organization that the frame around a screen needs. */
export interface OrganizationInView {
  readonly id: string | null;
  readonly defaultTimeZoneId?: Maybe<Zone>;
  readonly primaryColor?: string | null;
  readonly logoSvg?: string | null;
  readonly logoSvgValue?: string | null;
}

/**
 * The organizations whose pages are open. The show route of an organization writes the id when it starts to load, and the record
 * when that arrives. It clears both when the user leaves.
 */
export class NavHierarchy extends Service {
  @tracked accessor branch: RecordOf<'broker'> | null = null;
  @tracked accessor branchId: string | null = null;
  @tracked accessor customer: RecordOf<'customer'> | null = null;
  @tracked accessor customerId: string | null = null;
  @tracked accessor trucker: RecordOf<'trucker'> | null = null;
  @tracked accessor truckerId: string | null = null;
  @tracked accessor materialSupplier: RecordOf<'material-supplier'> | null = null;
  @tracked accessor materialSupplierId: string | null = null;
  @tracked accessor developer: RecordOf<'developer'> | null = null;
  @tracked accessor developerId: string | null = null;

  /** The user whose pages are open; never "me". */
  @tracked accessor userId: string | null = null;

  /** On a trucker's pages, this is the customer through which the session user works with the trucker. */
  @tracked accessor truckerCustomer: RecordOf<'customer'> | null = null;

  /** How much memory the client used when the page opened, and how much it may use, in bytes. Null if the browser does not tell. */
  @tracked accessor usedJSHeapSize: number | null = null;
  @tracked accessor jsHeapSizeLimit: number | null = null;

  get broker(): RecordOf<'broker'> | null {
    return this.branch;
  }

  /** The middle of the branch's area. A map without anything to show opens there. */
  get branchCenter(): Point {
    return { latitude: this.branch?.centerLatitude, longitude: this.branch?.centerLongitude };
  }

  get user(): RecordOf<'user'> | null {
    return this.use(Store).peek('user', this.userId) ?? null;
  }

  /** The user's own organization, for pages that belong to no organization. */
  get membershipOrganization(): OrganizationInView | null {
    return (this.#firstMembership?.organization as OrganizationInView | undefined) ?? null;
  }

  get membershipBranch(): OrganizationInView | null {
    return this.#firstMembership?.broker ?? null;
  }

  get #firstMembership() {
    const { arrived, isLoading } = this.use(MembershipOptions);
    // If an earlier kind is still loading, wait for it, because it comes first.
    const kind = KINDS_IN_ORDER.find((each) => arrived[each]?.length ?? isLoading);
    return kind && arrived[kind]?.[0];
  }

  /** The zone in which a screen shows its times. */
  @cached get timeZoneId(): Zone {
    return this.#zoneOf(this.customer, this.trucker, this.materialSupplier, this.branch);
  }

  /** Today's date in this time zone. */
  get today(): Day {
    return this.use(DateTimeFormatter).today(this.timeZoneId);
  }

  /** The day that an address names, or today. */
  dayOrToday(text: Maybe<string>): Day {
    return validDay(text) ?? this.today;
  }

  /**
   * Returns what to write into the address for a chosen day. For today this is blank, so that a page which stays open shows the
   * new day tomorrow. If the address is blank already, the page may still show yesterday. Then only the day itself changes it.
   */
  unlessToday(day: Day, inAddress: Maybe<string>, timeZoneId = this.timeZoneId): string {
    return inAddress && day === this.use(DateTimeFormatter).today(timeZoneId) ? '' : day;
  }

  /** The time zone for day and time inputs, and for the planning board. */
  @cached get planningTimeZoneId(): Zone {
    return this.#zoneOf(this.customer, this.branch);
  }

  /** The time zone for driver days and lineups. */
  @cached get branchTimeZoneId(): Zone {
    return this.#zoneOf(this.branch);
  }

  /** Returns the time zone of a record that may have its own, such as a meeting. */
  timeZoneIdFor(own: Maybe<Zone>): Zone {
    return own || this.#zoneOf(this.customer, this.branch, this.trucker);
  }

  /** Returns the time zones to choose from. `others` are those of the record's other places. */
  timeZoneOptions(...others: Maybe<Zone>[]): Zone[] {
    const zones = [
      this.customer?.defaultTimeZoneId,
      this.branch?.defaultTimeZoneId,
      ...others,
      PLATFORM_ZONE,
    ];
    return [...new Set(zones.flatMap((zone) => zone || []))];
  }

  /** Outside any organization, the zone of the user's own branch applies. Members know it before the branch has loaded. */
  #zoneOf(...organizations: (OrganizationInView | null)[]): Zone {
    const memberships = Object.values(this.use(MembershipOptions).arrived).flat();
    const ofBranch = memberships.find(({ broker }) => broker && broker.id === this.branchId);
    const all = [...organizations, ofBranch?.broker, this.membershipBranch];
    const named = all.find((organization) => organization?.defaultTimeZoneId);

    return named?.defaultTimeZoneId ?? PLATFORM_ZONE;
  }
}
