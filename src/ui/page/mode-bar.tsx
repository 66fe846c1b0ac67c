import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { StickyBar } from './sticky-bar';

interface Props {
  /** What screen readers call this mode. */
  label: string;
  onDone: () => void;
  children: ReactNode;
}

/** A bar for a special mode of the page, such as selecting rows. Its last button ends the mode. Write it before the rows. */
export function ModeBar({ label, onDone, children }: Props) {
  return (
    <StickyBar label={label}>
      {children}
      <Btn className="ml-auto" onClick={onDone}>
        Done
      </Btn>
    </StickyBar>
  );
}
