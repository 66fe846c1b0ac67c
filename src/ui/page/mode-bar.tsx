import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { StickyBar } from './sticky-bar';

interface Props {
  /** Names the mode for screen readers. */
  label: string;
  onDone: () => void;
  children: ReactNode;
}

/** A page's last child while it is in a mode, such as selecting rows. It stays in view, and leads out of the mode. */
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
