import { type ColorName, paletteColor } from '@lib/colors/palette';
import { cn } from '@ui/theme/cn';

export interface LegendItem {
  key: string;
  label: string;
  color: ColorName;
  /** Set this if the line is dashed too. */
  isDashed?: boolean;
}

/** Takes any CSS colour, because users can choose the names. */
type FilledItem = Omit<LegendItem, 'color'> & { fill: string };

interface Props {
  items: readonly (LegendItem | FilledItem)[];
  /** Called with the key of the pressed entry. Without it, the entries are no buttons. */
  onPick?: (key: string) => void;
  isOn?: (key: string) => boolean;
}

const ENTRY = 'inline-flex items-center gap-1.5 rounded-control px-2 py-1 text-left wrap-anywhere';

const fillOf = (item: LegendItem | FilledItem) => ('fill' in item ? item.fill : paletteColor(item.color));

export function ChartLegend({ items, onPick, isOn = () => true }: Props) {
  return (
    <ul
      aria-label="Legend"
      className={cn(
        'flex flex-wrap justify-center gap-x-1 text-xs text-ink-muted',
        // Scroll only if the entries are buttons. Otherwise, a keyboard could not reach the hidden ones.
        onPick && 'max-h-32 overflow-y-auto',
      )}
    >
      {items.map((item) => (
        <li key={item.key}>
          {onPick ? (
            <button
              type="button"
              aria-pressed={isOn(item.key)}
              className={cn(
                ENTRY,
                'cursor-pointer hover:bg-hover touch:min-h-11',
                !isOn(item.key) && 'text-ink-subtle',
              )}
              onClick={() => onPick(item.key)}
            >
              <Swatch fill={fillOf(item)} isHollow={!isOn(item.key)} /> {item.label}
            </button>
          ) : (
            <span className={ENTRY}>
              <Swatch fill={fillOf(item)} isDashed={item.isDashed} /> {item.label}
            </span>
          )}
        </li>
      ))}
    </ul>
  );
}

interface SwatchProps {
  fill: string;
  isHollow?: boolean;
  isDashed?: boolean;
}

export function Swatch({ fill, isHollow, isDashed }: SwatchProps) {
  return (
    <span
      className={cn(
        'shrink-0 border-current [print-color-adjust:exact]',
        isDashed ? 'w-4 border-t-2 border-dashed' : 'size-2.5 rounded-xs border',
        !isHollow && !isDashed && 'bg-current',
      )}
      style={{ color: fill }}
    />
  );
}
