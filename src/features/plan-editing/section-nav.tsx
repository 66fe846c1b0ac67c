import { Icon } from '@ui/icons/icon';
import { SECTIONS } from './sections/sections';

const CHOICES = [{ value: '', title: 'All Sections', icon: 'list' as const }, ...SECTIONS];

interface Props {
  /** None stands for all. */
  open: readonly string[];
  onOpen: (section: string) => void;
}

/** A column beside the form, or a strip above it where there is no room. */
export function SectionNav({ open, onOpen }: Props) {
  return (
    <nav aria-label="Sections" className="flex gap-0.5 max-xl:overflow-x-auto xl:flex-col">
      {CHOICES.map(({ value, title, icon }) => (
        <button
          key={value}
          type="button"
          aria-current={value ? open.includes(value) : open.length === 0}
          className="flex min-h-control shrink-0 items-center gap-2.5 rounded-control px-2.5 font-medium text-ink-muted -outline-offset-2 hover:bg-hover hover:text-ink aria-[current=true]:bg-pressed aria-[current=true]:text-ink"
          onClick={() => onOpen(value)}
        >
          <Icon name={icon} />
          {title}
        </button>
      ))}
    </nav>
  );
}
