import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';

interface Props {
  /** Names the mode for screen readers. */
  label: string;
  onDone: () => void;
  children: ReactNode;
}

/** A page's last child while it is in a mode, such as selecting rows. It stays in view, and leads out of the mode. */
export function ModeBar({ label, onDone, children }: Props) {
  return (
    <section
      aria-label={label}
      className="sticky bottom-[calc(var(--tab-bar-height,0px)+1rem)] z-20 flex flex-wrap items-center gap-3 rounded-card border bg-raised px-gutter py-3 shadow-overlay"
    >
      {children}
      <Btn className="ml-auto" onClick={onDone}>
        Done
      </Btn>
    </section>
  );
}
