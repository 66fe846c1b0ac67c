import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { ModelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { runInAction } from 'mobx';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import type { OrganizationType } from '../navigation/perspectives';
import type { Standing } from '../rights/rights';
import { SessionUser } from '../user/session-user';

/** What the route tells the rest of the client about its organization. All of it is null after the user has left the route. */
export interface InView<Organization> {
  id: string | null;
  organization: Organization | null;
  membership: Standing | null;
}

const NOTHING_IN_VIEW = { id: null, organization: null, membership: null };

/** The route around all screens of one organization. It loads the organization and the session user's membership in it. */
export abstract class OrganizationRoute<Organization = unknown> extends Route {
  override modelTask: ModelTask<Organization> = new ModelTask(this, () => this.loadAndPublish(), {
    preload: () => this.stored,
  });

  protected readonly store = this.use(Store);
  protected readonly sessionUser = this.use(SessionUser);
  protected readonly navHierarchy = this.use(NavHierarchy);

  @tracked private accessor inView: InView<Organization> = NOTHING_IN_VIEW;

  /** The id comes from the address, so it is known before anything has loaded. */
  abstract readonly id: string;

  protected abstract readonly kind: OrganizationType;

  /** Finds the membership, then admits or refuses the user. The organization loads only after that. */
  protected *admit(): Flow {}

  protected abstract load(): Flow<Organization>;

  protected abstract publish(inView: InView<Organization>): void;

  /** The stored copy, which shows while the organization loads, or if that fails. Some kinds of organizations have none. */
  protected get stored(): Organization | undefined {
    return undefined;
  }

  get sessionUserMembership(): Standing | null {
    return this.inView.membership;
  }

  /** Whether the user has a real membership. An administrator without one does not count as a member here. */
  get isSessionUserMember(): boolean {
    return this.sessionUserMembership !== null;
  }

  get isSessionUserManagerMember(): boolean {
    return this.sessionUserMembership?.kind === 'manager';
  }

  override deactivate(): void {
    this.show(NOTHING_IN_VIEW);
  }

  protected *findMembership(): Flow {
    const filter = { organization: this.id, user: this.sessionUser.userId };
    const query = { filter, include: 'organization,user' };
    const [membership = null] = yield* this.store.query(`${this.kind}-membership`, query);

    this.show({ membership });
  }

  private *loadAndPublish(): Flow<Organization> {
    // Forget the last organization's membership, because it grants nothing in this one.
    if (this.inView.id !== this.id) {
      // If the membership is known already, the screens below can use it when they are first drawn.
      const membership = this.sessionUser.membershipOptions.standingIn(this.kind, this.id);
      this.show({ ...NOTHING_IN_VIEW, id: this.id, membership });
    }
    this.failure = undefined;

    try {
      yield* this.admit();
      this.show({ organization: this.inView.organization ?? this.stored ?? null });

      const organization = yield* this.load();
      this.show({ organization });
      return organization;
    } catch (failure) {
      // If there is no stored copy, the screens below have nothing to show.
      if (!this.inView.organization) this.failure = failure;
      throw failure;
    }
  }

  private show(change: Partial<InView<Organization>>): void {
    runInAction(() => {
      this.inView = { ...this.inView, ...change };
      this.publish(this.inView);
    });
  }
}
