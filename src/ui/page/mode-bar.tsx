import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { StickyBar } from './sticky-bar';

interface Props {
  /** Names the mode for screen readers. */
  label: string;
  onDone: () => void;
  children: ReactNode;
}

/** Leads through a mode of the page, such as selecting rows, and out of it. Write it before those rows. */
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
