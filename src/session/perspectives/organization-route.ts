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

/** The values that a route gives to the rest of the client. All three are null after the user has left the route. */
export interface InView<Organization> {
  id: string | null;
  organization: Organization | null;
  membership: Standing | null;
}

const NOTHING_IN_VIEW = { id: null, organization: null, membership: null };

/** Encloses every screen of one organization: loads it, and finds the session user's membership in it. */
export abstract class OrganizationRoute<Organization = unknown> extends Route {
  override modelTask: ModelTask<Organization> = new ModelTask(this, () => this.loadAndPublish(), {
    preload: () => this.stored,
  });

  protected readonly store = this.use(Store);
  protected readonly sessionUser = this.use(SessionUser);
  protected readonly navHierarchy = this.use(NavHierarchy);

  @tracked private accessor inView: InView<Organization> = NOTHING_IN_VIEW;

  /** From the address, so it is known before anything has loaded. */
  abstract readonly id: string;

  protected abstract readonly kind: OrganizationType;

  /** Finds the membership and lets the user in, or turns them away. The organization is not asked for until then. */
  protected *admit(): Flow {}

  protected abstract load(): Flow<Organization>;

  protected abstract publish(inView: InView<Organization>): void;

  /** The copy to show while the organization loads, or when it fails to; some kinds show none. */
  protected get stored(): Organization | undefined {
    return undefined;
  }

  get sessionUserMembership(): Standing | null {
    return this.inView.membership;
  }

  /** By a real membership: an administrator without one is no member here. */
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
    // The last organization's membership must grant nothing in this one.
    if (this.inView.id !== this.id) {
      // The screens beneath judge by the known one from their first draw.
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
      // Without a copy to go on with, the screens below have nothing to show.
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
