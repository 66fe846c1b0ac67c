import type { ColorName } from '@lib/colors/palette';
import type { Plot } from '@ui/charts/chart';
import { Band } from '@ui/charts/marks';

interface Props {
  plot: Plot;
  x: number;
  width: number;
  color: ColorName;
  /** The lines of the tooltip. */
  lines: readonly string[];
  onHover: (isHovered: boolean) => void;
  onClick?: () => void;
}

/** An incident that can be pointed at, tabbed to and opened. */
export function IncidentBand({ lines, onHover, onClick, ...band }: Props) {
  return (
    <Band
      {...band}
      role={onClick ? 'button' : 'img'}
      tabIndex={0}
      aria-label={lines.join(', ')}
      className={onClick ? 'cursor-pointer' : 'cursor-help'}
      onPointerEnter={() => onHover(true)}
      onPointerLeave={() => onHover(false)}
      onFocus={() => onHover(true)}
      onBlur={() => onHover(false)}
      onClick={onClick}
      onKeyDown={(event) => {
        if (!onClick || (event.key !== 'Enter' && event.key !== ' ')) return;

        event.preventDefault();
        onClick();
      }}
    />
  );
}
