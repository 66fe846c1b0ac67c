import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, failuresOf, race, waitUntil } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { collectPages } from '@data/paging/collect-pages';
import { Store } from '@data/store/store';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import type { OrganizationType } from '../navigation/perspectives';
import type { Standing } from '../rights/rights';

type MembershipOption<K extends OrganizationType> = RecordOf<`membership-options.${K}-membership`>;

export type MembershipsByKind = { readonly [K in OrganizationType]: readonly MembershipOption<K>[] };

const INCLUDE = 'organization,broker,user';
const PAGE_LIMIT = 100;

/** All memberships of the session user, as light copies with their organizations and branches. */
export class MembershipOptions extends Service implements Loadable<MembershipsByKind> {
  /** The memberships of each kind, as soon as that kind has loaded. So a screen need not wait for the others. */
  @tracked accessor arrived: Partial<MembershipsByKind> = {};

  #userId: string | undefined;

  private readonly loadTask = modelTask(this, function* (): Flow<MembershipsByKind> {
    if (!this.#userId) throw new Error('Nobody is signed in');

    const filter = { user: this.#userId };
    // Sends all queries at once, and not through the queue of `QueryAll`, because the first screen waits for them.
    const query = <K extends OrganizationType>(kind: K, include = INCLUDE) =>
      spawn(this, function* () {
        const memberships = yield* collectPages(PAGE_LIMIT, (page) =>
          this.use(Store).query(`membership-options.${kind}-membership`, { filter, include, page }),
        );
        this.arrived = { ...this.arrived, [kind]: memberships };

        return memberships;
      });

    const kinds = {
      broker: query('broker', `${INCLUDE},broker.controlled-customers,broker.controlled-truckers`),
      customer: query('customer'),
      trucker: query('trucker'),
      developer: query('developer'),
      'material-supplier': query('material-supplier'),
    };

    // If one kind fails, wait for the others all the same: they can still be shown.
    yield* failuresOf(Object.values(kinds));
    return yield* all(kinds);
  });

  load(userId: string): void {
    this.#userId = userId;
    this.loadTask.start();
  }

  /** Loads the memberships again while the old ones still show. Call it after adding or deleting a membership of the user. */
  readonly retry = this.loadTask.reload;

  wait(): Run<MembershipsByKind> {
    return this.loadTask.wait();
  }

  /** Waits until these kinds of memberships have loaded. If only other kinds fail, this still succeeds. */
  *waitFor(...kinds: OrganizationType[]): Flow {
    const areKnown = () => kinds.every((kind) => this.arrived[kind]);
    if (!areKnown()) yield* race([waitUntil(areKnown), this.wait()]);
  }

  get value(): MembershipsByKind | undefined {
    return this.loadTask.value;
  }

  get isLoading(): boolean {
    return this.loadTask.isLoading;
  }

  get errors(): readonly ErrorObject[] {
    return this.loadTask.errors;
  }

  get brokerMemberships(): MembershipsByKind['broker'] {
    return this.arrived.broker ?? [];
  }

  get customerMemberships(): MembershipsByKind['customer'] {
    return this.arrived.customer ?? [];
  }

  get truckerMemberships(): MembershipsByKind['trucker'] {
    return this.arrived.trucker ?? [];
  }

  get developerMemberships(): MembershipsByKind['developer'] {
    return this.arrived.developer ?? [];
  }

  get materialSupplierMemberships(): MembershipsByKind['material-supplier'] {
    return this.arrived['material-supplier'] ?? [];
  }

  get hasAccessToAnyBroker(): boolean {
    return this.brokerMemberships.length > 0;
  }

  get hasAccessToAnyCustomer(): boolean {
    return this.customerMemberships.length > 0;
  }

  get hasAccessToAnyTrucker(): boolean {
    return this.truckerMemberships.length > 0;
  }

  get hasAccessToAnyDeveloper(): boolean {
    return this.developerMemberships.length > 0;
  }

  get hasAccessToAnyMaterialSupplier(): boolean {
    return this.materialSupplierMemberships.length > 0;
  }

  /** Some branches hide contact details from their customers' and truckers' operations members. */
  get isContactInfoRestricted(): boolean {
    return [...this.customerMemberships, ...this.truckerMemberships].some(
      ({ kind, broker }) =>
        kind === 'operations' && broker?.restrictContactInfoVisibility && !this.isMemberOfBroker(broker.id),
    );
  }

  /** The user's membership in an organization. The organization need not be in view. */
  standingIn(kind: OrganizationType, id: Maybe<string>): Standing | null {
    const memberships: readonly MembershipOption<OrganizationType>[] = this.arrived[kind] ?? [];
    return memberships.find(({ organizationId }) => organizationId === id) ?? null;
  }

  isMemberOfBroker(branchId: string | null | undefined): boolean {
    return isMemberOfOrganization(this.brokerMemberships, branchId);
  }

  canSeeRatesAsManager(truckerId: string | null | undefined): boolean {
    const allowing = this.truckerMemberships.filter((membership) => membership.canSeeRatesAsManager);
    return isMemberOfOrganization(allowing, truckerId);
  }
}
