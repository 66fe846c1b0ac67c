import { type ReactNode, useState } from 'react';
import { Button } from 'react-aria-components';
import { Icon } from '../icons/icon';
import { Heading } from '../layout/heading';
import { NearRows } from '../scrolling/near-rows';
import { cn } from '../theme/cn';

const BAND = 'flex w-full items-center gap-1.5 px-gutter text-left';
const SIZES = { sm: 'py-1', base: 'py-2' };

interface ListSectionProps {
  title: ReactNode;
  /** The height of the title's line. */
  size?: keyof typeof SIZES;
  /** Stands at the end of the line, such as a count or a total. */
  summary?: ReactNode;
  /** A press on the title hides or shows the rows. */
  isCollapsible?: boolean;
  isInitiallyCollapsed?: boolean;
  /** Called when the user presses the title. */
  onClick?: () => void;
  children: ReactNode;
}

/** A group of rows in a `List`, with a title that stays in view while they scroll. */
export function ListSection({
  title,
  size = 'base',
  summary,
  isCollapsible,
  isInitiallyCollapsed = false,
  onClick,
  children,
}: ListSectionProps) {
  const [isCollapsed, setIsCollapsed] = useState(isInitiallyCollapsed);

  function click() {
    if (isCollapsible) setIsCollapsed(!isCollapsed);
    onClick?.();
  }

  const band = (
    <>
      {isCollapsible && (
        <Icon
          name="chevron-right"
          size="sm"
          className={cn('transition-transform', !isCollapsed && 'rotate-90')}
        />
      )}
      <span className="min-w-0 grow wrap-break-word">{title}</span>
      {summary}
    </>
  );

  return (
    <li>
      <Heading className="sticky top-title-bar z-10 bg-sunken text-xs font-medium text-ink-muted print:static">
        {isCollapsible || onClick ? (
          <Button
            aria-expanded={isCollapsible ? !isCollapsed : undefined}
            className={cn(BAND, SIZES[size], 'cursor-pointer focus-inset hover:bg-hover touch:min-h-11')}
            onPress={click}
          >
            {band}
          </Button>
        ) : (
          <span className={cn(BAND, SIZES[size])}>{band}</span>
        )}
      </Heading>

      <ul hidden={isCollapsed} className="divide-y border-t">
        <NearRows>{children}</NearRows>
      </ul>
    </li>
  );
}
