import type { ReactNode } from 'react';
import { Button } from 'react-aria-components';
import { Heading } from '../layout/heading';
import { NearRows } from '../scrolling/near-rows';
import { cn } from '../theme/cn';

const BAND = 'flex w-full items-center gap-1.5 px-gutter py-2 text-left';

interface ListSectionProps {
  title: ReactNode;
  /** Stands at the end of the line, such as a count or a total. */
  summary?: ReactNode;
  onClick?: () => void;
  children: ReactNode;
}

/** A group of rows in a `List`, with a title that stays in view while they scroll. */
export function ListSection({ title, summary, onClick, children }: ListSectionProps) {
  const band = (
    <>
      <span className="min-w-0 grow wrap-break-word">{title}</span>
      {summary}
    </>
  );

  return (
    <li>
      <Heading className="sticky top-title-bar z-10 bg-sunken text-xs font-medium text-ink-muted print:static">
        {onClick ? (
          <Button
            className={cn(BAND, 'cursor-pointer focus-inset hover:bg-hover touch:min-h-11')}
            onPress={onClick}
          >
            {band}
          </Button>
        ) : (
          <span className={BAND}>{band}</span>
        )}
      </Heading>

      <ul className="divide-y border-t">
        <NearRows>{children}</NearRows>
      </ul>
    </li>
  );
}
