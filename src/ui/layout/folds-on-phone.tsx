import { type ReactNode, useState } from 'react';
import { Btn } from '../buttons/btn';
import { cn } from '../theme/cn';

interface Props {
  /** Says what is folded, or the present values. */
  label: string;
  children: ReactNode;
}

/** Folds controls above a report or a list on a phone, so that the first figure is in view. */
export function FoldsOnPhone({ label, children }: Props) {
  const [isOpen, setIsOpen] = useState(false);

  return (
    <>
      <Btn
        icon="sliders"
        aria-expanded={isOpen}
        className="h-auto min-h-control py-1 text-left whitespace-normal sm:hidden"
        onClick={() => setIsOpen(!isOpen)}
      >
        {/* On a phone, the label wraps instead of being cut off, because it says what is set. */}
        <span className="min-w-0">{label}</span>
      </Btn>
      <div className={cn('contents', !isOpen && 'max-sm:hidden')}>{children}</div>
    </>
  );
}
