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

/** If the clock has moved on by more than this, the computer was asleep. Browsers delay the timers of a hidden tab by less. */
const ASLEEP_AFTER_MS = 120_000;

/** How long a computer may take to wake up. It has no network at first, and then every poll sends a request at once. */
const WAKING_MS = 60_000;

/**
 * Reloads a page that is still open on the next day, because its lists, boards and filters would go on with yesterday. It reloads
 * at the next change of screen, while the user is away, or when the computer wakes up. Until then, a notice tells the user.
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
      if (!this.hasNewDayBegun) continue;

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
    // The last screen must be gone first, because it may still hold unsaved work.
    yield* sleep(0);
    if (this.hasNewDayBegun) yield* this.quietReload.try();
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

  /**
   * Whether a new day has begun for the user or in the open pages' time zone. Drivers' phones are left out: their pages follow
   * the day without a reload, which could fail on a weak signal.
   */
  private get hasNewDayBegun(): boolean {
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
