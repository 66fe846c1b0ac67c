import { clamp } from '@lib/numbers/arithmetic';
import type { KeyboardEvent, PointerEvent } from 'react';
import type { Plot } from './chart';

interface Props {
  plot: Plot;
  label: string;
  /** The positions of the points, from left to right: where the arrow keys stop. */
  stops: readonly number[];
  /** Which stop is being read, or -1. */
  index: number;
  /** What a screen reader says there. */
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

  function step(event: KeyboardEvent) {
    const targets: Record<string, number> = {
      ArrowLeft: index - 1,
      ArrowRight: index + 1,
      Home: 0,
      End: Infinity,
    };
    const target = targets[event.key];
    if (event.key === 'Enter') onPick?.();
    if (target === undefined) return;

    event.preventDefault();
    onMove(stops[clamp(target, 0, stops.length - 1)] ?? 0);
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
