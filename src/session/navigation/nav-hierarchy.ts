import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';

const FALLBACK_ZONE = 'America/Chicago';

type Zone = string | null | undefined;

/** What the shell reads of an organization of any kind. */
export interface OrganizationInView {
  readonly id: string | null;
  readonly defaultTimeZoneId?: Zone;
  readonly primaryColor?: string | null;
  readonly logoSvg?: string | null;
  readonly logoSvgValue?: string | null;
}

/**
 * Whose pages are open. Each organization's show route writes its id as it starts to load and its
 * record on arrival, and clears both when it is left.
 */
export class NavHierarchy extends Service {
  @tracked accessor branch: OrganizationInView | null = null;
  @tracked accessor branchId: string | null = null;
  @tracked accessor customer: OrganizationInView | null = null;
  @tracked accessor customerId: string | null = null;
  @tracked accessor trucker: OrganizationInView | null = null;
  @tracked accessor truckerId: string | null = null;
  @tracked accessor materialSupplier: OrganizationInView | null = null;
  @tracked accessor materialSupplierId: string | null = null;
  @tracked accessor developer: OrganizationInView | null = null;
  @tracked accessor developerId: string | null = null;

  @tracked accessor user: { readonly id: string | null } | null = null;
  /** Never "me". */
  @tracked accessor userId: string | null = null;

  /** Stands in for the customer on a trucker's pages. */
  @tracked accessor truckerCustomer: OrganizationInView | null = null;

  /** One of the session user's own organizations and its branch, for pages that belong to none. */
  @tracked accessor membershipOrganization: OrganizationInView | null = null;
  @tracked accessor membershipBranch: OrganizationInView | null = null;

  /** The last sample of the page's memory, in bytes. */
  @tracked accessor usedJSHeapSize: number | null = null;
  @tracked accessor jsHeapSizeLimit: number | null = null;

  get broker(): OrganizationInView | null {
    return this.branch;
  }

  /** The zone in which a screen shows its times. */
  get timeZoneId(): string {
    return firstZone([this.customer, this.trucker, this.materialSupplier, this.branch]);
  }

  /** For day and time inputs, and the planning board. */
  get planningTimeZoneId(): string {
    return firstZone([this.customer, this.branch]);
  }

  /** For driver days and lineups. */
  get branchTimeZoneId(): string {
    return firstZone([this.branch]);
  }

  /** For a record that may have a zone of its own, such as a meeting. */
  timeZoneIdFor(own: Zone): string {
    return own || firstZone([this.customer, this.branch, this.trucker]);
  }

  /** The zones to choose from, given those of the record's other places. */
  timeZoneOptions(...others: Zone[]): string[] {
    const zones = [
      this.customer?.defaultTimeZoneId,
      this.branch?.defaultTimeZoneId,
      ...others,
      FALLBACK_ZONE,
    ];
    return [...new Set(zones.flatMap((zone) => zone || []))];
  }
}

function firstZone(organizations: (OrganizationInView | null)[]): string {
  return (
    organizations.find((organization) => organization?.defaultTimeZoneId)?.defaultTimeZoneId ?? FALLBACK_ZONE
  );
}
