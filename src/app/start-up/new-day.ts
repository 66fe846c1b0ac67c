import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { dayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { QuietReload, TRY_AGAIN_MS } from './quiet-reload';

const LOOK_AGAIN_MS = 10_000;

/** Longer than browsers hold back the timers of a hidden tab. */
const ASLEEP_AFTER_MS = 120_000;

/** A computer that wakes has no network at first, and then every poll of its page asks at once. */
const WAKING_MS = 60_000;

/**
 * Lists, boards and filters take "today" as they are opened. So a page that is open when the day turns starts anew: when its
 * user comes back or has been away for a while, and at their next change of screen. Until then they are told.
 */
export class NewDay extends Service {
  private readonly openedAt = this.use(Clock).now();
  private readonly quietReload = this.use(QuietReload);
  private notice: Flash | undefined;

  private readonly watchTask = task(this, function* (): Flow {
    let [lookedAt, wokeAt, pauseMs] = [this.now, 0, LOOK_AGAIN_MS];

    for (let isDone = false; !isDone;) {
      yield* sleep(pauseMs);
      pauseMs = LOOK_AGAIN_MS;
      if (this.now - lookedAt > ASLEEP_AFTER_MS) wokeAt = this.now;
      lookedAt = this.now;
      if (!this.hasTurned) continue;

      const isWaking = lookedAt - wokeAt < WAKING_MS;
      if (isWaking || this.use(IdleDetector).isUserIdle) {
        isDone = yield* this.quietReload.tryBetweenReads();
        if (!isWaking) pauseMs = TRY_AGAIN_MS;
      } else {
        this.notice ??= this.tell();
      }
    }
  });

  private readonly followTask = task(this, { policy: 'restartable' }, function* (): Flow {
    // The last screen is still being taken down.
    yield* sleep(0);
    if (this.hasTurned) yield* this.quietReload.try();
  });

  start(): void {
    this.watchTask.start();
    this.onDestroy(
      this.use(Router).onDidTransition(({ isQueryOnly }) => isQueryOnly || this.followTask.start()),
    );
  }

  private get now(): number {
    return this.use(Clock).now().getTime();
  }

  /** Here, or where the open pages are. On a driver's phone the day turns by itself, and a weak signal might lose the page. */
  private get hasTurned(): boolean {
    const isPhone = matchMedia('(pointer: coarse)').matches;
    if (isPhone && this.use(SessionUser).isDriver) return false;

    const { timeZoneId, branchTimeZoneId } = this.use(NavHierarchy);
    return [readersZone(this.use(Clock)), timeZoneId, branchTimeZoneId].some(
      (zone) => dayOf(this.openedAt, zone) !== this.use(DateTimeFormatter).today(zone),
    );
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
