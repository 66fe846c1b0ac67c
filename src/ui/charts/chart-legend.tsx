import { type ColorName, paletteColor } from '@lib/colors/palette';
import { cn } from '@ui/theme/cn';

export interface LegendItem {
  key: string;
  label: string;
  color: ColorName;
}

interface Props {
  items: readonly LegendItem[];
  /** Makes the entries buttons. */
  onPick?: (key: string) => void;
  isOn?: (key: string) => boolean;
}

const ENTRY = 'inline-flex items-center gap-1.5 rounded-control px-2 py-1 text-left wrap-anywhere';

export function ChartLegend({ items, onPick, isOn = () => true }: Props) {
  return (
    <ul aria-label="Legend" className="flex flex-wrap justify-center gap-x-1 text-xs text-ink-muted">
      {items.map(({ key, label, color }) => (
        <li key={key}>
          {onPick ? (
            <button
              type="button"
              aria-pressed={isOn(key)}
              className={cn(
                ENTRY,
                'cursor-pointer hover:bg-hover touch:min-h-11',
                !isOn(key) && 'text-ink-subtle',
              )}
              onClick={() => onPick(key)}
            >
              <Swatch color={color} isHollow={!isOn(key)} /> {label}
            </button>
          ) : (
            <span className={ENTRY}>
              <Swatch color={color} /> {label}
            </span>
          )}
        </li>
      ))}
    </ul>
  );
}

export function Swatch({ color, isHollow }: { color: ColorName; isHollow?: boolean }) {
  return (
    <span
      className={cn('size-2.5 shrink-0 rounded-xs border border-current', !isHollow && 'bg-current')}
      style={{ color: paletteColor(color) }}
    />
  );
}
