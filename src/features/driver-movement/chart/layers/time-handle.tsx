import { addMinutes } from '@lib/dates/instant';
import { type KeyboardEvent, type PointerEvent, type ReactNode, useRef } from 'react';
import { calculateDateAt, type Frame } from '../frame';

/** If the pointer moves less than this many pixels, the press is a click and not a drag. */
export const DRAG_THRESHOLD = 4;

const KEY_MINUTES: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };
/** With Shift. "Page Down" has to scroll the page, because a handle keeps the focus after a click. */
const MINUTES_PER_LONG_STEP = 15;

interface TimeHandleProps {
  frame: Pick<Frame, 'xScale' | 'pointOf' | 'formatTime'>;
  label: string;
  at: Date;
  y: number;
  /** Whether the user is moving it. It then shows its time above it. */
  isMoved: boolean;
  /** `y` is the height of the pointer. It is missing if the user moves the handle with the keyboard. */
  onMove: (at: Date, y?: number) => void;
  onDrop: () => void;
  onCancel: () => void;
  onClick?: () => void;
  onDelete?: () => void;
  /** The shape of the handle. Draw it around the point 0, 0. */
  children: ReactNode;
}

/** A point in time that the user can drag along the chart, or move with the arrow keys. */
export function TimeHandle({ frame, label, at, y, isMoved, children, ...on }: TimeHandleProps) {
  const { xScale, pointOf, formatTime } = frame;
  const press = useRef<{ x: number; y: number; isDrag: boolean } | null>(null);
  const [startAt = at, endAt = at] = xScale.domain();

  function start(event: PointerEvent) {
    if (event.button !== 0) return;

    event.currentTarget.setPointerCapture(event.pointerId);
    press.current = { ...pointOf(event), isDrag: false };
  }

  function drag(event: PointerEvent) {
    const point = pointOf(event);
    if (!press.current) return;

    press.current.isDrag ||=
      Math.hypot(point.x - press.current.x, point.y - press.current.y) >= DRAG_THRESHOLD;
    if (press.current.isDrag) on.onMove(calculateDateAt(point.x, xScale), point.y);
  }

  function end(afterDrag: () => void, afterClick?: () => void) {
    const ended = press.current;
    press.current = null;

    if (ended) (ended.isDrag ? afterDrag : afterClick)?.();
  }

  function step(event: KeyboardEvent) {
    const minutes = (KEY_MINUTES[event.key] ?? 0) * (event.shiftKey ? MINUTES_PER_LONG_STEP : 1);
    if (event.key === 'Enter') on.onClick?.();
    if (event.key === 'Delete') on.onDelete?.();
    if (!minutes) return;

    event.preventDefault();
    on.onMove(addMinutes(at, minutes));
    on.onDrop();
  }

  return (
    <g
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an SVG has no inputs
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={Number(startAt)}
      aria-valuemax={Number(endAt)}
      aria-valuenow={Number(at)}
      aria-valuetext={formatTime(at)}
      data-keeps-drags
      transform={`translate(${xScale(at)} ${y})`}
      className="cursor-ew-resize touch-none not-focus-visible:outline-none"
      onPointerDown={start}
      onPointerMove={drag}
      onPointerUp={() => end(on.onDrop, on.onClick)}
      onPointerCancel={() => end(on.onCancel)}
      onKeyDown={step}
    >
      <title>{`${label}, ${formatTime(at)}`}</title>
      <circle r={13} fill="transparent" />
      {children}
      {isMoved && <HaloText y={-15}>{formatTime(at)}</HaloText>}
    </g>
  );
}

/** The shape at the end of a bar that the user can drag. */
export function Grip({ color }: { color: string }) {
  return (
    <rect
      x={-3.5}
      y={-10}
      width={7}
      height={20}
      rx={3}
      stroke={color}
      strokeWidth={2}
      className="fill-surface"
    />
  );
}

/** Text with an outline, so that it is readable on top of lines. */
export function HaloText({ x, y, children }: { x?: number; y: number; children: ReactNode }) {
  return (
    <text
      {...{ x, y }}
      textAnchor="middle"
      strokeWidth={4}
      paintOrder="stroke"
      className="pointer-events-none fill-ink stroke-surface font-medium"
    >
      {children}
    </text>
  );
}
