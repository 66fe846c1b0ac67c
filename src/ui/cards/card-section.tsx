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
  /** Makes the section's key, in place of the title. The key is also its element's id. */
  sectionName?: string;
  /** Shows also while the section is closed: a count, a total, a badge. */
  summary?: ReactNode;
  /** Starts open, even if the card's `openSections` do not name it. */
  isInitiallyOpen?: boolean;
  /** A search over the card holds its sections open. */
  searchText?: string;
  /** Marks the edge of the closed section, to draw attention to it. */
  tone?: Tone;
  children: ReactNode;
}

/**
 * A collapsible part of a `Card`. Its content is made when it first opens and kept from then on. While it is closed it
 * stays off the paper, title and summary too: a plan that is handed to a driver must not show rates that nobody opened.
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

  // A section starts open by itself only until the user or the card's list has had a say.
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
      <Heading className="break-after-avoid bg-surface">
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

/** Closing a long section by its sticky title leaves the page far below it; this brings the title back. */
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
