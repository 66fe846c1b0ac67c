import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import type { Day } from '@lib/dates/day';
import { clamp } from '@lib/numbers/arithmetic';
import type { CrewBoard } from './board';

export const NAMES_WIDTH = 176;
export const DAY_WIDTH = 152;

const SCROLL_PAUSE_MS = 30;

/** Days beyond each edge that are drawn too, so that scrolling meets no gap. */
const MARGIN = 2;

/** Which days are on screen. Only their cells are drawn, so a long window costs hardly more than a short one. */
export class Viewport extends BoardPart<CrewBoard> {
  /** Places in the list of days, the last one excluded. Without a browser there is no width, and all are seen. */
  @tracked private accessor firstSeen = 0;
  @tracked private accessor endSeen = Infinity;

  private box: Element | null = null;

  private readonly followTask = task(this, { policy: 'restartable' }, function* (box: Element): Flow {
    yield* sleep(SCROLL_PAUSE_MS);
    this.measure(box);
  });

  /** The `ref` of the scrolling box. */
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
    };
  };

  scrollTo(day: Day): void {
    if (!this.box) return;

    this.box.scrollLeft = this.board.days.indexOf(day) * this.dayWidthIn(this.box);
    this.measure(this.box);
  }

  cardOf(planId: string): Element | null {
    return this.box?.querySelector(`[data-plan-id="${CSS.escape(planId)}"]`) ?? null;
  }

  @cached get visibleDays(): readonly Day[] {
    return this.board.days.slice(this.firstSeen, this.endSeen);
  }

  /** With the column in which each stands. The first column has the names. */
  @cached get drawnDays(): readonly { day: Day; column: number }[] {
    const { days } = this.board;
    const first = clamp(this.firstSeen - MARGIN, 0, days.length);

    return days.slice(first, this.endSeen + MARGIN).map((day, index) => ({ day, column: first + index + 2 }));
  }

  /** A few days share the whole width among them. */
  private dayWidthIn({ clientWidth }: Element): number {
    return Math.max(DAY_WIDTH, (clientWidth - NAMES_WIDTH) / this.board.days.length);
  }

  private measure(box: Element): void {
    const { scrollLeft, clientWidth } = box;
    if (clientWidth === 0) return;

    const width = this.dayWidthIn(box);

    this.firstSeen = Math.floor(scrollLeft / width);
    this.endSeen = Math.ceil((scrollLeft + Math.max(clientWidth - NAMES_WIDTH, width)) / width);
  }
}
