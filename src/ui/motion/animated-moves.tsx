import { prefersReducedMotion } from '@platform/page/scroll-body-to';
import { Component, createRef, type ReactNode } from 'react';

const TIMING = { duration: 250, easing: 'ease-in-out' };

/** Each row's distance from the top of the list. */
type Places = ReadonlyMap<HTMLElement, number>;

/**
 * Put this around a `List`. When its rows change, those that stay glide to their new places, and the others fade in or out. This
 * is a class, because only a class can measure the rows just before React changes them.
 */
export class AnimatedMoves extends Component<{ children: ReactNode }> {
  readonly #frame = createRef<HTMLDivElement>();

  override getSnapshotBeforeUpdate(): Places | null {
    const frame = this.#frame.current;

    return frame && 'animate' in frame && !prefersReducedMotion() ? this.#places() : null;
  }

  override componentDidUpdate(_props: unknown, _state: unknown, before: Places | null): void {
    if (!before) return;
    const after = this.#places();

    for (const [row, top] of after) {
      const oldTop = before.get(row);

      if (oldTop === undefined) row.animate({ opacity: [0, 1] }, TIMING);
      else if (oldTop !== top) row.animate({ translate: [`0 ${oldTop - top}px`, '0 0'] }, TIMING);
    }

    for (const [row, top] of before) if (!after.has(row)) this.#fadeOut(row, top);
  }

  override render(): ReactNode {
    return (
      <div ref={this.#frame} className="relative">
        {this.props.children}
      </div>
    );
  }

  #places(): Places {
    const rows = this.#frame.current?.querySelectorAll<HTMLElement>(':scope > ul > li') ?? [];

    return new Map([...rows].map((row) => [row, row.offsetTop]));
  }

  /** React has removed the row. Put it back where it was until it has faded out. */
  #fadeOut(row: HTMLElement, top: number): void {
    row.inert = true;
    row.style.cssText = `position: absolute; inset: ${top}px 0 auto`;
    this.#frame.current?.append(row);

    row.animate({ opacity: [1, 0] }, TIMING).onfinish = () => row.remove();
  }
}
