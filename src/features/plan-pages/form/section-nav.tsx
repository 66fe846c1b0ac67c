import { Icon } from '@ui/icons/icon';
import { useEffect, useRef } from 'react';
import { SECTIONS } from './sections/sections';

const CHOICES = [{ value: '', title: 'All Sections', icon: 'list' as const }, ...SECTIONS];

/** How much of the section before the open one stays visible, so that the user sees that there is more. */
const PEEK_PX = 48;

interface Props {
  /** The open sections. An empty list means all. */
  open: readonly string[];
  onOpen: (section: string) => void;
}

/** Lists the sections in a column beside the form, or on a narrow screen in a strip above it. */
export function SectionNav({ open, onOpen }: Props) {
  const strip = useRef<HTMLElement>(null);
  const [firstOpen] = open;

  // A link may open a section that is outside the visible part of the strip.
  useEffect(() => {
    const current = strip.current?.querySelector<HTMLElement>(`[value="${firstOpen ?? ''}"]`);
    if (strip.current && current) strip.current.scrollLeft = current.offsetLeft - PEEK_PX;
  }, [firstOpen]);

  return (
    <nav
      ref={strip}
      aria-label="Sections"
      className="relative flex gap-0.5 max-xl:overflow-x-auto xl:flex-col"
    >
      {CHOICES.map(({ value, title, icon }) => (
        <button
          key={value}
          type="button"
          value={value}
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
