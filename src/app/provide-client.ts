import { Admission } from '@core/router/admission';
import { HashHistory } from '@core/router/history/hash-history';
import { MemoryHistory } from '@core/router/history/memory-history';
import { RouterHistory } from '@core/router/history/router-history';
import { TransitionPresenter } from '@core/router/transition-presenter';
import type { Mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import type { App } from '@core/services/app';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { BackTransition } from '@data/loading/back-transition';
import { PollGate } from '@data/polling/poll-gate';
import { SavedTexts } from '@data/store/overtaken';
import { ConflictDetails } from '@features/record-controls/conflicts/conflicting-records';
import { formatInZone } from '@lib/dates/format-in-zone';
import { UserZone } from '@platform/time/date-time-formatter';
import { type Placed, zoneOf } from '@records/zones/zone-of';
import { PageGuard } from '@session/guards/page-guard';
import { Scroller } from '@session/layout/scroller';
import { SessionUser } from '@session/user/session-user';
import { ErrorDetails } from '@ui/errors/error-details';
import { provideRecordTypes } from './record-types/provide-record-types';
import { createRouteTree } from './routes/create-route-tree';
import { ShownFailureReporter } from './start-up/shown-failure-reporter';
import { AnimatedPresenter } from './transitions/animated-presenter';

export interface ClientOptions {
  /** The address of the first screen. If it is set, the client has its own history and leaves the browser's alone. */
  address?: string;
  /** Screens to add to those of the features. */
  mounts?: readonly Mount[];
}

/** Registers the services that lower layers declare. The platform is provided separately: the real one, or stand-ins. */
export function provideClient(app: App, { address, mounts }: ClientOptions = {}): void {
  app
    .provide(RouteTree, () => createRouteTree(mounts))
    .provide(RouterHistory, () =>
      address === undefined ? new HashHistory(app) : new MemoryHistory(app, address),
    )
    .provide(TransitionPresenter, () => new AnimatedPresenter(app))
    .provide(Admission, () => app.use(PageGuard))
    .provide(FailureReporter, () => new ShownFailureReporter(app))
    .provide(BackTransition, () => new ScrollerBackTransition(app))
    .provide(ErrorDetails, () => new ConflictDetails(app))
    .provide(SavedTexts, () => new SavedTextsInZone(app))
    .provide(PollGate, () => new SessionPollGate(app))
    .provide(UserZone, () => new SessionUserZone(app));

  provideRecordTypes(app);
}

class ScrollerBackTransition extends BackTransition {
  override get hasBackTransition(): boolean {
    return this.use(Scroller).hasBackTransition;
  }
}

class SavedTextsInZone extends SavedTexts {
  protected override timeOf(time: Date, record: Placed): string {
    return formatInZone(time, 'ddd, MMM D, LT z', zoneOf(record));
  }
}

class SessionPollGate extends PollGate {
  override get isSafeToPoll(): boolean {
    return this.use(SessionUser).isSafeToPoll;
  }
}

class SessionUserZone extends UserZone {
  override get timeZoneId(): string | null | undefined {
    return this.use(SessionUser).user?.timeZoneId;
  }
}
