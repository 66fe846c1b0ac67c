import { prefersReducedMotion } from '@platform/page/scroll-body-to';
import { Component, createRef, type ReactNode } from 'react';

const DURATION_MS = 300;

/**
 * Put this around marks that come and go while a chart is on the page. They fade in and out. A mark with the attribute
 * `data-animated-start-pixel` also slides: it comes from that place on the x-axis, and leaves in that direction. This is a class,
 * because only a class can read the marks just before React changes them.
 */
export class FadingMarks extends Component<{ className?: string; children: ReactNode }> {
  readonly #frame = createRef<SVGGElement>();

  override getSnapshotBeforeUpdate(): SVGGraphicsElement[] | null {
    const frame = this.#frame.current;

    return frame && 'animate' in frame && !prefersReducedMotion() ? this.#marks() : null;
  }

  override componentDidUpdate(_props: unknown, _state: unknown, before: SVGGraphicsElement[] | null): void {
    if (!before) return;
    const after = this.#marks();

    for (const mark of after) {
      if (before.includes(mark)) continue;
      mark.animate(
        { opacity: [0, 1], translate: [wayToStart(mark), '0 0'] },
        { duration: DURATION_MS, easing: 'ease-out' },
      );
    }
    for (const mark of before) if (!after.includes(mark)) this.#fadeOut(mark);
  }

  override render(): ReactNode {
    return (
      <g ref={this.#frame} className={this.props.className}>
        <g>{this.props.children}</g>
      </g>
    );
  }

  #marks(): SVGGraphicsElement[] {
    return [
      ...(this.#frame.current?.querySelectorAll<SVGGraphicsElement>(':scope > g:first-child > *') ?? []),
    ];
  }

  /** React has removed the mark. Put it back until it has faded out. */
  #fadeOut(mark: SVGGraphicsElement): void {
    mark.style.pointerEvents = 'none';
    this.#frame.current?.append(mark);

    mark.animate(
      { opacity: [1, 0], translate: ['0 0', wayToStart(mark)] },
      { duration: DURATION_MS, easing: 'ease-in' },
    ).onfinish = () => mark.remove();
  }
}

/** Returns how far the mark is from the place where it comes from. */
function wayToStart(mark: SVGGraphicsElement): string {
  const start = mark.dataset.animatedStartPixel;

  return start === undefined ? '0 0' : `${Number(start) - mark.getBBox().x}px 0`;
}
