import { type ReactNode, useState } from 'react';
import { Btn } from '../buttons/btn';
import { cn } from '../theme/cn';

interface Props {
  /** Names the folded controls, or their present values. */
  label: string;
  children: ReactNode;
}

/** Controls above a report or a list. On a phone they wait behind a button, so that the first figure is in view. */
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
        {/* It takes another line where a phone would cut off what is set. */}
        <span className="min-w-0">{label}</span>
      </Btn>
      <div className={cn('contents', !isOpen && 'max-sm:hidden')}>{children}</div>
    </>
  );
}
