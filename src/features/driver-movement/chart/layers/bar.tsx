import type { TimeRange } from '@features/driver-movement/tracks/track';
import { type ColorName, paletteColor } from '@lib/colors/palette';
import { type Frame, spanOf } from '../frame';

const LETTER_WIDTH = 6.5;

interface BarProps {
  frame: Frame;
  range: TimeRange;
  /** The middle of the bar. */
  y: number;
  color: ColorName;
  label: string;
  /** The text on the bar. It only shows if there is room for it. */
  text?: string;
  isStrong?: boolean;
  /** Whether the bar is selected. Leave it out if the user cannot select the bar. */
  isPressed?: boolean;
  onClick?: () => void;
}

/** Draws a range of time as a bar in a row below the track. */
export function Bar({ frame, range, y, color, label, text = '', isStrong, isPressed, onClick }: BarProps) {
  const { x, width } = spanOf(frame, range);
  const name = `${label}, ${frame.formatTime(range.startAt)} to ${frame.formatTime(range.endAt)}`;

  return (
    <g
      {...(onClick ? asButton(name, onClick) : { className: 'pointer-events-none' })}
      aria-pressed={isPressed}
    >
      <title>{name}</title>
      <rect
        x={x + 0.5}
        y={y - 9}
        width={Math.max(width - 1, 1)}
        height={18}
        rx={3}
        fill={paletteColor(color)}
        fillOpacity={isStrong || isPressed ? 0.4 : 0.16}
        stroke={isPressed ? paletteColor(color) : undefined}
        strokeWidth={1.5}
      />
      {width > text.length * LETTER_WIDTH + 3 && (
        <text x={x + width / 2} y={y} dy="0.35em" textAnchor="middle" className="fill-ink">
          {text}
        </text>
      )}
    </g>
  );
}

/** Returns the attributes that make a shape in an SVG work as a button. */
export function asButton(label: string, onClick: () => void) {
  return {
    role: 'button',
    tabIndex: 0,
    'aria-label': label,
    className: 'cursor-pointer not-focus-visible:outline-none',
    onClick,
    onKeyDown(event: { key: string; preventDefault(): void }) {
      if (event.key !== 'Enter' && event.key !== ' ') return;

      event.preventDefault();
      onClick();
    },
  };
}

export function RowLabel({ y, children }: { y: number; children: string }) {
  return (
    <text aria-hidden x={-8} y={y} dy="0.35em" textAnchor="end" className="fill-ink-subtle">
      {children}
    </text>
  );
}
