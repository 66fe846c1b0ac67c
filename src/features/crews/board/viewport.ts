import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import type { Day } from '@lib/dates/day';
import { clamp } from '@lib/numbers/arithmetic';
import { Container } from '@session/layout/container';
import type { CrewBoard } from './board';

export const NAMES_WIDTH = 176;
export const DAY_WIDTH = 152;

const SCROLL_PAUSE_MS = 30;

const HIDES_TAB_BAR_PX = 50;
const SHOWS_TAB_BAR_PX = 10;

const MINI_MAP_SCALE = 0.5;

/** Days that are drawn beyond each edge, so that scrolling shows no gap. */
const EXTRA_DAYS = 2;

/** Knows which days are visible. Only their cells are drawn, so a board of many days stays fast. */
export class Viewport extends BoardPart<CrewBoard> {
  /** Shows the whole board at half its size. A plan can then be dragged to a far day or row without scrolling. */
  @tracked accessor isShowingMiniMap = false;

  /** The position of the scrolling box, in pixels. In tests it has no width, and all days count as visible. */
  @tracked private accessor scrolledLeft = 0;
  @tracked private accessor width = 0;

  private box: Element | null = null;
  private lastScroll = { top: 0, left: 0 };

  readonly followTask = task(this, { policy: 'restartable' }, function* (box: Element): Flow {
    yield* sleep(SCROLL_PAUSE_MS);
    this.measure(box);
    this.moveTabBar(box);
  });

  /** Pass this as the `ref` of the scrolling box. */
  readonly follow = (box: Element | null): (() => void) | undefined => {
    if (!box) return undefined;

    this.box = box;
    const remeasure = () => this.followTask.start(box);

    this.measure(box);
    box.addEventListener('scroll', remeasure, { passive: true });
    window.addEventListener('resize', remeasure);

    return () => {
      box.removeEventListener('scroll', remeasure);
      window.removeEventListener('resize', remeasure);
      this.followTask.cancelAll();
      this.use(Container).setTabBarVisibility(true);
    };
  };

  scrollTo(day: Day): void {
    if (!this.box) return;

    this.box.scrollLeft = this.board.days.indexOf(day) * this.dayWidth;
    this.lastScroll.left = this.box.scrollLeft;
    this.measure(this.box);
  }

  cardOf(planId: string): Element | null {
    return this.box?.querySelector(`[data-plan-id="${CSS.escape(planId)}"]`) ?? null;
  }

  @cached private get firstVisibleIndex(): number {
    return Math.floor(this.scrolledLeft / this.dayWidth);
  }

  @cached private get endVisibleIndex(): number {
    const { scrolledLeft, width, dayWidth, scale } = this;

    return width > 0
      ? Math.ceil((scrolledLeft + Math.max(width - NAMES_WIDTH * scale, dayWidth)) / dayWidth)
      : Infinity;
  }

  get scale(): number {
    return this.isShowingMiniMap ? MINI_MAP_SCALE : 1;
  }

  /** The width of a day's column, in pixels. If there are few days, they share the whole width. */
  private get dayWidth(): number {
    return Math.max(DAY_WIDTH * this.scale, (this.width - NAMES_WIDTH * this.scale) / this.board.days.length);
  }

  @cached get visibleDays(): readonly Day[] {
    return this.board.days.slice(this.firstVisibleIndex, this.endVisibleIndex);
  }

  /** The days to draw, each with its column. The first column has the names. */
  @cached get drawnDays(): readonly { day: Day; column: number }[] {
    const { days } = this.board;
    const first = clamp(this.firstVisibleIndex - EXTRA_DAYS, 0, days.length);

    return days
      .slice(first, this.endVisibleIndex + EXTRA_DAYS)
      .map((day, index) => ({ day, column: first + index + 2 }));
  }

  private measure({ scrollLeft, clientWidth }: Element): void {
    if (clientWidth === 0) return;

    this.scrolledLeft = scrollLeft;
    this.width = clientWidth;
  }

  /** On a phone, scrolling down hides the tab bar, to make room. Scrolling up or reaching the last row shows it again. */
  private moveTabBar(box: Element): void {
    const container = this.use(Container);
    const { scrollTop: top, scrollLeft: left } = box;
    const moves = [top - this.lastScroll.top, left - this.lastScroll.left];
    const isAtEnd = box.scrollHeight - box.clientHeight - top <= 1;

    if (container.isTabBarVisible && !isAtEnd && moves.some((move) => move > HIDES_TAB_BAR_PX))
      container.setTabBarVisibility(false);
    else if (isAtEnd || moves.some((move) => move < -SHOWS_TAB_BAR_PX)) container.setTabBarVisibility(true);

    this.lastScroll = { top, left };
  }
}
