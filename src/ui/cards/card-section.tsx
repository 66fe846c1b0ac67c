import { observer } from 'mobx-react-lite';
import { type ReactNode, use, useEffect, useId, useRef, useState } from 'react';
import { Button } from 'react-aria-components';
import { Icon } from '../icons/icon';
import { Heading, UnderHeading } from '../layout/heading';
import { useHasBeen } from '../motion/use-has-been';
import { useTimeout } from '../motion/use-timeout';
import { useScrollToElement } from '../scrolling/use-scroll-to-element';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';
import { sectionKey } from './open-sections';
import { CardSections } from './use-card-sections';

const MIN_SEARCH_LENGTH = 4;

interface CardSectionProps {
  title: string;
  /** The section's key is made from this name, or else from the title. The section's element has the same id. */
  sectionName?: string;
  /** A count, a total or a badge, which also shows while the section is closed. */
  summary?: ReactNode;
  /** Opens the section at first, even if it is not among the card's `openSections`. */
  isInitiallyOpen?: boolean;
  /** The text that the user searches for in the card. If it has at least four characters, the section is open. */
  searchText?: string;
  /** Colours the edge of the section while it is closed, to draw attention to it. */
  tone?: Tone;
  children: ReactNode;
}

/**
 * A section of a `Card` that the user can open and close. Its content is created when it first opens, and then kept. A closed
 * section is not printed at all, because a plan for a driver must not show rates that nobody opened.
 */
export const CardSection = observer(function CardSection({
  title,
  sectionName,
  summary,
  isInitiallyOpen,
  searchText = '',
  tone,
  children,
}: CardSectionProps) {
  const card = use(CardSections);
  if (!card) throw new Error('A CardSection belongs in a Card');

  const key = sectionKey(sectionName || title);
  const { register } = card;
  useEffect(() => register(key), [register, key]);

  // `isInitiallyOpen` holds only until the user presses the section, or the card's list names it.
  const [wasToggled, setWasToggled] = useState(false);
  const wasListed = useHasBeen(card.isOpen(key));
  const isOpenByItself = Boolean(isInitiallyOpen) && !wasToggled && !wasListed;

  const isOpen = card.isOpen(key) || isOpenByItself || searchText.length >= MIN_SEARCH_LENGTH;
  const hasBeenOpen = useHasBeen(isOpen);

  const { ref, revealSoon } = useRevealAfterToggle();
  const bodyId = useId();

  const toggle = () => {
    setWasToggled(true);
    card.setOpen(key, !isOpen);
    revealSoon();
  };

  return (
    <div ref={ref} id={key} className={cn(!isOpen && 'print:hidden')}>
      <Heading
        className={cn(
          'break-after-avoid bg-surface',
          isOpen && card.hasStickyPanels && 'sticky top-title-bar z-10 print:static',
        )}
      >
        <Button
          aria-expanded={isOpen}
          aria-controls={bodyId}
          data-tone={tone}
          onPress={toggle}
          className={cn(
            'flex min-h-11 w-full cursor-pointer items-center gap-2 px-gutter py-2 text-left font-medium focus-inset hover:bg-hover',
            isOpen ? 'border-b bg-sunken/60' : tone && 'shadow-[inset_3px_0_var(--tone)]',
          )}
        >
          <Icon
            name="chevron-right"
            className={cn('text-ink-subtle transition-transform', isOpen && 'rotate-90')}
          />
          <span className="min-w-0 grow wrap-anywhere">{title}</span>
          {summary != null && (
            <span className="max-w-2/3 text-right font-normal text-ink-muted">{summary}</span>
          )}
        </Button>
      </Heading>

      <div id={bodyId} hidden={!isOpen} className="divide-y">
        {hasBeenOpen && <UnderHeading>{children}</UnderHeading>}
      </div>
    </div>
  );
});

/** If the user closes a long section by its sticky title, the page is left far below it. This scrolls back to the title. */
function useRevealAfterToggle() {
  const ref = useRef<HTMLDivElement>(null);
  const [isDue, setIsDue] = useState(false);
  const scrollToElement = useScrollToElement();

  useTimeout(
    () => {
      setIsDue(false);
      if (ref.current && ref.current.getBoundingClientRect().top < 0)
        scrollToElement(ref.current, { offset: -90 });
    },
    isDue ? 200 : null,
  );

  return { ref, revealSoon: () => setIsDue(true) };
}
