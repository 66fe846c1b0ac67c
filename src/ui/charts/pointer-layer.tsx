import type { KeyboardEvent, PointerEvent } from 'react';
import type { Plot } from './chart';

interface Props {
  plot: Plot;
  label: string;
  /** The positions of the points, from left to right: where the arrow keys stop. */
  stops: readonly number[];
  /** The index of the point that is being read, or -1. */
  index: number;
  /** Read aloud at that point. */
  valueText?: string;
  onMove: (x: number) => void;
  onLeave?: () => void;
  /** A click, or Enter, at the point that is being read. */
  onPick?: () => void;
}

/** Lets a mouse, a finger or the arrow keys move along a plot. */
export function PointerLayer({ plot, label, stops, index, valueText, onMove, onLeave, onPick }: Props) {
  function point({ clientX, currentTarget }: PointerEvent) {
    onMove(clientX - currentTarget.getBoundingClientRect().left);
  }

  // Points at one position are one stop: the chart could not tell which of them is meant.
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
