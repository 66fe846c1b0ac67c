import type { KeyboardEvent, PointerEvent } from 'react';
import type { Plot } from './chart';

interface Props {
  plot: Plot;
  label: string;
  /** The positions of the points, from left to right. The arrow keys stop at each. */
  stops: readonly number[];
  /** The index of the selected point, or -1. */
  index: number;
  /** What screen readers say about the selected point. */
  valueText?: string;
  onMove: (x: number) => void;
  onLeave?: () => void;
  /** Called when the user clicks the selected point, or presses Enter. */
  onPick?: () => void;
}

/** Lets the user select points of a plot with a mouse, a finger or the arrow keys. */
export function PointerLayer({ plot, label, stops, index, valueText, onMove, onLeave, onPick }: Props) {
  function point({ clientX, currentTarget }: PointerEvent) {
    onMove(clientX - currentTarget.getBoundingClientRect().left);
  }

  // Several points at one position count as one stop, because the user could not tell them apart.
  function step(event: KeyboardEvent) {
    const here = stops[index] ?? -Infinity;
    const targets: Record<string, () => number | undefined> = {
      ArrowLeft: () => stops.findLast((stop) => stop < here) ?? stops[0],
      ArrowRight: () => stops.find((stop) => stop > here) ?? stops.at(-1),
      Home: () => stops[0],
      End: () => stops.at(-1),
    };
    const target = targets[event.key];
    if (event.key === 'Enter') onPick?.();
    if (!target) return;

    event.preventDefault();
    onMove(target() ?? 0);
  }

  return (
    <rect
      {...plot}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an SVG has no inputs
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={stops.length}
      aria-valuenow={index + 1}
      aria-valuetext={valueText}
      fill="transparent"
      className="cursor-crosshair touch-pan-y not-focus-visible:outline-none"
      onPointerDown={point}
      onPointerMove={point}
      onPointerLeave={({ pointerType }) => pointerType === 'mouse' && onLeave?.()}
      onBlur={onLeave}
      onClick={onPick}
      onKeyDown={step}
    />
  );
}
