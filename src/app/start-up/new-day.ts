import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, settled, sleep } from '@core/tasks/waits';
import { dayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Internet } from '@platform/network/internet';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { QuietReload } from './quiet-reload';

const LOOK_AGAIN_MS = 10_000;

/** Longer than browsers hold back the timers of a hidden tab. */
const ASLEEP_AFTER_MS = 120_000;

const WIDEST_PHONE = 576;

/**
 * Lists, boards and filters take "today" as they are opened. So a page that is open when the day turns starts anew: when its
 * user comes back or has been away for a while, and at their next change of screen. Until then they are told.
 */
export class NewDay extends Service {
  private readonly openedAt = this.use(Clock).now();
  private readonly quietReload = this.use(QuietReload);
  private notice: Flash | undefined;

  private readonly watchTask = task(this, function* (): Flow {
    for (let isDone = false; !isDone;) {
      const lookedAt = this.use(Clock).now().getTime();
      yield* sleep(LOOK_AGAIN_MS);
      if (!this.hasTurned) continue;

      const hasSlept = this.use(Clock).now().getTime() - lookedAt > ASLEEP_AFTER_MS;
      const isNobodyThere = hasSlept || this.use(IdleDetector).isUserIdle;
      isDone = isNobodyThere && (yield* this.isServed()) && this.quietReload.tryBetweenReads();
      if (!isDone) this.notice ??= this.tell();
    }
  });

  start(): void {
    this.watchTask.start();
    this.onDestroy(
      this.use(Router).onDidTransition(
        ({ isQueryOnly }) => isQueryOnly || setTimeout(() => this.hasTurned && this.quietReload.try()),
      ),
    );
  }

  /** Here, or where the open pages are. A driver's own day turns by itself, and a weak signal might not bring it back. */
  private get hasTurned(): boolean {
    const { isDriver } = this.use(SessionUser);
    if (isDriver && this.use(Page).width <= WIDEST_PHONE) return false;

    const { timeZoneId, branchTimeZoneId } = this.use(NavHierarchy);
    return [readersZone(this.use(Clock)), timeZoneId, branchTimeZoneId].some(
      (zone) => dayOf(this.openedAt, zone) !== this.use(DateTimeFormatter).today(zone),
    );
  }

  /** At night a server may be down for a new release, and its error page would stay on a screen that nobody touches. */
  private *isServed(): Flow<boolean> {
    const { address } = this.use(Page);
    const signal = AbortSignal.timeout(LOOK_AGAIN_MS);
    const asked = fromPromise(() =>
      this.use(Internet).fetch(address, { method: 'HEAD', cache: 'no-store', signal }),
    );
    const outcome = yield* settled(asked);

    return outcome.state === 'succeeded' && outcome.value.ok;
  }

  private tell(): Flash {
    const today = formatDay(this.use(DateTimeFormatter).readersToday(), 'dddd, MMMM D');

    return this.use(FlashMessages).info('This page may still show the day before.', {
      label: `It is ${today}`,
      sticky: true,
      btnText: 'Reload',
      action: () => this.use(UnsavedWork).mayReload() && this.use(Page).reload(),
    });
  }
}
