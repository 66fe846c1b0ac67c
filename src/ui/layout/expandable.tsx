import { type ReactNode, useState } from 'react';
import { Btn } from '../buttons/btn';
import { useHasBeen } from '../motion/use-has-been';

/** Details behind a small "Show more" button. */
export function Expandable({ label, children }: { label: string; children: ReactNode }) {
  const [isExpanded, setIsExpanded] = useState(false);
  const hasBeenExpanded = useHasBeen(isExpanded);

  return (
    <div>
      <Btn
        variant="ghost"
        size="sm"
        icon={isExpanded ? 'chevron-down' : 'chevron-right'}
        aria-expanded={isExpanded}
        className="-ml-2 pl-1.5 aria-expanded:bg-transparent"
        onClick={() => setIsExpanded(!isExpanded)}
      >
        {label}
      </Btn>
      <div hidden={!isExpanded} className="mt-2">
        {hasBeenExpanded && children}
      </div>
    </div>
  );
}
