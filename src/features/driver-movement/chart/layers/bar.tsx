import type { TimeRange } from '@features/driver-movement/tracks/track';
import { type ColorName, paletteColor } from '@lib/colors/palette';
import { type Frame, spanOf } from '../frame';

const LETTER_WIDTH = 6.5;

interface BarProps {
  frame: Frame;
  range: TimeRange;
  /** The bar's middle. */
  y: number;
  color: ColorName;
  label: string;
  /** Written on it, if there is room. */
  text?: string;
  isStrong?: boolean;
  /** Given for a bar that can be selected. */
  isPressed?: boolean;
  onClick?: () => void;
}

/** A span of time in a row under the track. */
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

/** Makes a shape of an SVG a button. */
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
